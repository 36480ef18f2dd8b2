import { type ApiFailure, type FormFieldErrors, mapApiErrorToFormFields } from "../errors/form-errors";
import { getUserErrorMessage } from "../errors/user-messages";

/** Only one of the three is set. */
export interface SubmitErrorState {
  toastMessage: string | null;
  bannerMessage: string | null;
  fieldErrors: FormFieldErrors;
}

const messageOf = ({ code, message }: ApiFailure): string =>
  getUserErrorMessage(code ?? "REQUEST_FAILED", { apiMessage: message });

const NOTHING: SubmitErrorState = { toastMessage: null, bannerMessage: null, fieldErrors: {} };

/** For these codes, a toast shows the error, even if the service names fields. */
function submitErrorRule(toastCodes: readonly string[]) {
  return (error: ApiFailure): SubmitErrorState => {
    if (error.code !== undefined && toastCodes.includes(error.code)) {
      return { ...NOTHING, toastMessage: messageOf(error) };
    }
    const fieldErrors = mapApiErrorToFormFields(error);
    return fieldErrors ? { ...NOTHING, fieldErrors } : { ...NOTHING, bannerMessage: messageOf(error) || null };
  };
}

export const resolveReportSubmitErrorState = submitErrorRule(["REPORT_DUPLICATE"]);
export const resolveSupportTicketSubmitErrorState = submitErrorRule([
  "SUPPORT_TICKET_DUPLICATE",
  "SUPPORT_TICKET_CLOSED",
]);

export interface SupportTicketMessageDeleteErrorState {
  action: "navigate_back" | "refresh" | "toast";
  toastMessage: string | null;
}

/** If the reply has already been deleted, the thread is reloaded without a message. */
export function resolveSupportTicketMessageDeleteErrorState(error: ApiFailure): SupportTicketMessageDeleteErrorState {
  if (error.code === "SUPPORT_TICKET_MESSAGE_NOT_FOUND") {
    return { action: "refresh", toastMessage: null };
  }
  const action = error.code === "SUPPORT_TICKET_NOT_FOUND" ? "navigate_back" : "toast";
  return { action, toastMessage: messageOf(error) };
}
