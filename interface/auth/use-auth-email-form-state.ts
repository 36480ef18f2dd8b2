import { useLayoutEffect, useState } from "react";
import { clearRememberedPassword, readRememberedLoginPrefs, writeRememberedLoginPrefs } from "./remembered-login";

/** What the user filled in. Entering log-in mode brings the remembered e-mail, in place of what was typed. */
export function useAuthEmailFormState(isSignup: boolean) {
  const [{ email, emailLoads }, setAddress] = useState({ email: "", emailLoads: 0 });
  const [password, setPassword] = useState("");
  const [rememberEmail, setRememberEmail] = useState(false);

  // Before the form is painted: any later, it would wipe what was typed meanwhile.
  useLayoutEffect(() => {
    if (!isSignup) {
      clearRememberedPassword();
      const remembered = readRememberedLoginPrefs();
      setAddress(({ emailLoads }) => ({ email: remembered.email ?? "", emailLoads: emailLoads + 1 }));
      setRememberEmail(remembered.rememberEmail);
    }
  }, [isSignup]);

  return {
    email,
    emailLoads,
    setEmail: (next: string) => setAddress({ email: next, emailLoads }),
    password,
    setPassword,
    rememberEmail,
    toggleRememberEmail(next: boolean) {
      setRememberEmail(next);
      writeRememberedLoginPrefs({ rememberEmail: next, email });
      clearRememberedPassword();
    },
  };
}

export type AuthEmailFields = ReturnType<typeof useAuthEmailFormState>;
