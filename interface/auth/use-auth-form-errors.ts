import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import type { FormFieldErrors } from "@shared/errors/form-errors";
import { resolveAuthEntryErrorMessage, shouldSuggestSignupOnLoginError } from "@shared/errors/sign-in-wording";
import { useState } from "react";
import { resolveErrorMessage } from "../base/error-messages";
import { mapApiErrorToFields } from "../base/field-errors";
import { t } from "../base/i18n";

interface AuthFormErrors {
  /** The error that belongs to no field. */
  error: string | null;
  fieldErrors: FormFieldErrors;
  suggestSignup: boolean;
}

const NO_ERRORS: AuthFormErrors = { error: null, fieldErrors: {}, suggestSignup: false };

function suggestsSignup(failure: unknown): boolean {
  const { code, details } = normalizeAuthIpcError(failure);
  return shouldSuggestSignupOnLoginError(code, details);
}

/** The errors of a sign-in form. `formFields` are the fields that can show their own. */
export function useAuthFormErrorState(isSignup: boolean, formFields: readonly string[]) {
  const [{ error, fieldErrors, suggestSignup }, setErrors] = useState(NO_ERRORS);
  return {
    error,
    fieldErrors,
    suggestSignupOnLoginError: suggestSignup && !isSignup,
    clearAuthErrors: () => setErrors(NO_ERRORS),
    setError: (message: string | null) => setErrors({ ...NO_ERRORS, error: message }),
    setFieldErrors: (fieldErrors: FormFieldErrors) => setErrors({ ...NO_ERRORS, fieldErrors }),
    /** For ways to sign in without fields. */
    setResolvedAuthError: (failure: unknown, fallback: string) =>
      setErrors({
        ...NO_ERRORS,
        error: resolveErrorMessage(failure, fallback),
        suggestSignup: suggestsSignup(failure),
      }),
    setAuthFormError(failure: unknown, fallback: string) {
      const unreachable = resolveAuthEntryErrorMessage(failure);
      const fieldErrors = mapApiErrorToFields(failure, fallback);
      // The service may name fields that aren't in this form. Their errors are shown above the form.
      const isShown = formFields.some((field) => field in fieldErrors);
      setErrors({
        error: unreachable ? t(unreachable) : isShown ? null : resolveErrorMessage(failure, fallback),
        fieldErrors,
        suggestSignup: suggestsSignup(failure),
      });
    },
  };
}
