import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { type FormFieldErrors, mapApiErrorToFormFields } from "@shared/errors/form-errors";
import { resolveErrorMessage } from "./error-messages";

/** One message for each field of a form; `__general__` belongs to none. */
export type FieldErrors = FormFieldErrors;

export const mapApiErrorToFields = (
  failure: unknown,
  fallback = "Check the highlighted fields and try again.",
): FieldErrors =>
  mapApiErrorToFormFields(normalizeAuthIpcError(failure)) ?? { __general__: resolveErrorMessage(failure, fallback) };
