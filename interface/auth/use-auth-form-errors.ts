import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { resolveAuthEntryErrorMessage, shouldSuggestSignupOnLoginError } from "@shared/errors/sign-in-wording";
import { useState } from "react";
import { resolveErrorMessage } from "../app/error-messages";
import { type FieldErrors, mapApiErrorToFields } from "../app/field-errors";
import { t } from "../app/i18n";

interface AuthFormErrors {
  /** The message that belongs to no field. */
  error: string | null;
  fieldErrors: FieldErrors;
  suggestSignup: boolean;
}

const FORM_FIELDS = ["email", "password"];

const NO_ERRORS: AuthFormErrors = { error: null, fieldErrors: {}, suggestSignup: false };

export function useAuthFormErrorState(isSignup: boolean) {
  const [{ error, fieldErrors, suggestSignup }, setErrors] = useState(NO_ERRORS);
  return {
    error,
    fieldErrors,
    suggestSignupOnLoginError: suggestSignup && !isSignup,
    clearAuthErrors: () => setErrors(NO_ERRORS),
    setFieldErrors: (fieldErrors: FieldErrors) => setErrors({ ...NO_ERRORS, fieldErrors }),
    setAuthFormError(failure: unknown, fallback: string) {
      const { code, details } = normalizeAuthIpcError(failure);
      const unreachable = resolveAuthEntryErrorMessage(failure);
      const fieldErrors = mapApiErrorToFields(failure, fallback);
      // Details also name what is no field here, such as an account's sign-in providers: that must not end in silence.
      const isShown = FORM_FIELDS.some((field) => field in fieldErrors);
      setErrors({
        error: unreachable ? t(unreachable) : isShown ? null : resolveErrorMessage(failure, fallback),
        fieldErrors,
        suggestSignup: shouldSuggestSignupOnLoginError(code, details),
      });
    },
  };
}
