import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { type FormFieldErrors, mapApiErrorToFormFields } from "@shared/errors/form-errors";
import { getFieldErrors } from "@shared/errors/read-error";
import { msg } from "@shared/i18n/msg";
import { resolveErrorMessage, translateErrorMessage } from "./error-messages";

/** An error that belongs to no field is stored under `__general__`. */
export const mapApiErrorToFields = (
  failure: unknown,
  fallback: string = msg("Check the highlighted fields and try again."),
): FormFieldErrors => {
  const ofFields = mapApiErrorToFormFields(normalizeAuthIpcError(failure));
  return ofFields
    ? Object.fromEntries(Object.entries(ofFields).map(([field, message]) => [field, translateErrorMessage(message)]))
    : { __general__: resolveErrorMessage(failure, fallback) };
};

export const generalFormError = ({ __general__ }: FormFieldErrors): string | null => __general__ ?? null;

/** The service's message for a field, if there is one. */
export function resolveFieldErrorMessage(failure: unknown, field: string, fallback?: string): string {
  const ofField = getFieldErrors(normalizeAuthIpcError(failure).details)?.[field]?.[0];
  return ofField === undefined ? resolveErrorMessage(failure, fallback) : translateErrorMessage(ofField);
}
