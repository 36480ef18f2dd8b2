import { type ApiFailure, type FormFieldErrors, mapApiErrorToFormFields } from "../errors/form-errors";
import { getUserErrorMessage } from "../errors/user-messages";

/** At most one of the three says something. */
export interface SubmitErrorState {
  toastMessage: string | null;
  bannerMessage: string | null;
  fieldErrors: FormFieldErrors;
}

const messageOf = ({ code, message }: ApiFailure): string =>
  getUserErrorMessage(code ?? "REQUEST_FAILED", { apiMessage: message });

const NOTHING: SubmitErrorState = { toastMessage: null, bannerMessage: null, fieldErrors: {} };

/** The codes given are about the request as a whole, whatever fields the service names with them. */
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

/** A reply that is already gone needs no words: the thread shows it. */
export function resolveSupportTicketMessageDeleteErrorState(error: ApiFailure): SupportTicketMessageDeleteErrorState {
  if (error.code === "SUPPORT_TICKET_MESSAGE_NOT_FOUND") {
    return { action: "refresh", toastMessage: null };
  }
  const action = error.code === "SUPPORT_TICKET_NOT_FOUND" ? "navigate_back" : "toast";
  return { action, toastMessage: messageOf(error) };
}
