import { useTranslation } from "../app/i18n";
import { AuthPageLayout, BrandLogo, FormAlert } from "../kit";
import { useAuth } from "./auth-context";
import { AuthEmailForm } from "./email-form";
import { useSavedLoginAutoSubmit } from "./saved-login-autofill";
import { useAuthEmailFormState } from "./use-auth-email-form-state";
import { useAuthScreenActions } from "./use-auth-screen-actions";
import { useAuthRateLimitCooldown } from "./use-sign-in-cooldown";
import "./auth-screen.css";

export type AuthMode = "login" | "signup";

interface AuthScreenProps {
  mode: AuthMode;
  onModeChange: (next: AuthMode) => void;
  redirectTo?: string | null;
}

const HEADINGS = {
  login: { title: "Log in", subtitle: "Welcome back. Pick up where you left off." },
  signup: { title: "Create your account", subtitle: "Free forever for personal use." },
};

const MODE_SWITCHES = {
  login: { question: "New to Tarnivex?", action: "Create an account", next: "signup" },
  signup: { question: "Already have an account?", action: "Log in", next: "login" },
} as const;

export function AuthScreen({ mode, onModeChange, redirectTo = null }: AuthScreenProps) {
  const { t } = useTranslation();
  const isSignup = mode === "signup";
  const fields = useAuthEmailFormState(isSignup);
  const cooldown = useAuthRateLimitCooldown();
  const actions = useAuthScreenActions({ isSignup, redirectTo, cooldown, ...fields });
  const blocked = actions.authControlsDisabled || !actions.bridgeReady;

  const submit = () => {
    if (!blocked) {
      void actions.handleAuth();
    }
  };
  useSavedLoginAutoSubmit({ ...fields, isSignup, busy: blocked, onSubmit: submit });

  const heading = HEADINGS[mode];
  const { question, action, next } = MODE_SWITCHES[mode];
  return (
    <AuthPageLayout>
      <div className="auth__card">
        <BrandLogo />
        <h1>{t(heading.title)}</h1>
        <p className="auth__sub">{t(heading.subtitle)}</p>
        <AuthScreenNotices visible={!isSignup && !actions.error} />
        <AuthEmailForm
          isSignup={isSignup}
          fields={fields}
          cooldown={cooldown}
          actions={actions}
          blocked={blocked}
          onSubmit={submit}
          onCreateAccount={() => onModeChange("signup")}
        />
        <p className="auth__switch">
          {t(question)}{" "}
          <button type="button" className="app-link" onClick={() => onModeChange(next)}>
            {t(action)}
          </button>
        </p>
      </div>
    </AuthPageLayout>
  );
}

/** Why the user has to sign in again. */
function AuthScreenNotices({ visible }: { visible: boolean }) {
  const { t } = useTranslation();
  const auth = useAuth();
  if (!visible) {
    return null;
  }
  return (
    <>
      {auth.accountSuspendedNotice && (
        <FormAlert
          variant="error"
          message={t("This account has been suspended.")}
          onDismiss={auth.clearAccountSuspendedNotice}
        />
      )}
      {auth.sessionExpiredNotice && (
        <FormAlert
          variant="warning"
          message={t("Your session expired. Sign in again to continue.")}
          onDismiss={auth.clearSessionExpiredNotice}
        />
      )}
    </>
  );
}
