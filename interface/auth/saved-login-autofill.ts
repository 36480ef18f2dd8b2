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

/** Nobody types two characters at once: a password manager filled the fields. */
export function shouldAutoSubmitSavedLogin(before: Credentials, { isSignup, busy, email, password }: SavedLogin) {
  const complete = email.includes("@") && email.includes(".") && password !== "";
  const jumped =
    email.length - before.email.length >= AUTOFILL_JUMP_MIN ||
    password.length - before.password.length >= AUTOFILL_JUMP_MIN;
  return !isSignup && !busy && complete && jumped;
}

interface SavedLoginAutoSubmit extends SavedLogin {
  /** Grows whenever the screen itself filled the e-mail in, which is never a reason to submit. */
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
