import { useEffect, useEffectEvent, useRef } from "react";

export const AUTOFILL_JUMP_MIN = 2;

interface Credentials {
  email: string;
  password: string;
}

interface SavedLogin extends Credentials {
  isSignup: boolean;
  busy: boolean;
}

/** If two characters appear at once, a password manager has filled in the form, not the user. */
export function shouldAutoSubmitSavedLogin(before: Credentials, { isSignup, busy, email, password }: SavedLogin) {
  const complete = email.includes("@") && email.includes(".") && password !== "";
  const jumped =
    email.length - before.email.length >= AUTOFILL_JUMP_MIN ||
    password.length - before.password.length >= AUTOFILL_JUMP_MIN;
  return !isSignup && !busy && complete && jumped;
}

interface SavedLoginAutoSubmit extends SavedLogin {
  /** Counts how often the form itself has filled in the e-mail, which is no reason to submit it. */
  emailLoads: number;
  onSubmit: () => void;
}

export function useSavedLoginAutoSubmit({
  isSignup,
  busy,
  email,
  password,
  emailLoads,
  onSubmit,
}: SavedLoginAutoSubmit): void {
  const last = useRef({ email, password, emailLoads });
  const submit = useEffectEvent(onSubmit);

  useEffect(() => {
    const before = last.current;
    last.current = { email, password, emailLoads };
    if (before.emailLoads === emailLoads && shouldAutoSubmitSavedLogin(before, { isSignup, busy, email, password })) {
      submit();
    }
  }, [isSignup, busy, email, password, emailLoads]);
}
