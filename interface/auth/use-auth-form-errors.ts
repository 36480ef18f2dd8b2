import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import type { FormFieldErrors } from "@shared/errors/form-errors";
import { resolveAuthEntryErrorMessage, shouldSuggestSignupOnLoginError } from "@shared/errors/sign-in-wording";
import { useState } from "react";
import { resolveErrorMessage } from "../base/error-messages";
import { mapApiErrorToFields } from "../base/field-errors";
import { t } from "../base/i18n";

interface AuthFormErrors {
  /** The message that belongs to no field. */
  error: string | null;
  fieldErrors: FormFieldErrors;
  suggestSignup: boolean;
}

const NO_ERRORS: AuthFormErrors = { error: null, fieldErrors: {}, suggestSignup: false };

function suggestsSignup(failure: unknown): boolean {
  const { code, details } = normalizeAuthIpcError(failure);
  return shouldSuggestSignupOnLoginError(code, details);
}

/** What went wrong in a sign-in form that shows messages under the given fields. */
export function useAuthFormErrorState(isSignup: boolean, formFields: readonly string[]) {
  const [{ error, fieldErrors, suggestSignup }, setErrors] = useState(NO_ERRORS);
  return {
    error,
    fieldErrors,
    suggestSignupOnLoginError: suggestSignup && !isSignup,
    clearAuthErrors: () => setErrors(NO_ERRORS),
    setError: (message: string | null) => setErrors({ ...NO_ERRORS, error: message }),
    setFieldErrors: (fieldErrors: FormFieldErrors) => setErrors({ ...NO_ERRORS, fieldErrors }),
    /** For a way to sign in that has no fields. */
    setResolvedAuthError: (failure: unknown, fallback: string) =>
      setErrors({
        ...NO_ERRORS,
        error: resolveErrorMessage(failure, fallback),
        suggestSignup: suggestsSignup(failure),
      }),
    setAuthFormError(failure: unknown, fallback: string) {
      const unreachable = resolveAuthEntryErrorMessage(failure);
      const fieldErrors = mapApiErrorToFields(failure, fallback);
      // Details also name what is no field here, such as an account's sign-in providers: that must not end in silence.
      const isShown = formFields.some((field) => field in fieldErrors);
      setErrors({
        error: unreachable ? t(unreachable) : isShown ? null : resolveErrorMessage(failure, fallback),
        fieldErrors,
        suggestSignup: suggestsSignup(failure),
      });
    },
  };
}
