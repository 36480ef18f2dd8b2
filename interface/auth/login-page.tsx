import { useNavigate, useSearchParams } from "react-router";
import { useRouteDocumentTitle } from "../app/document-title";
import { getSafeRedirect } from "../app/launch-path";
import { useTranslation } from "../base/i18n";
import { type AuthMode, AuthScreen } from "./auth-screen";

export default function LoginPage() {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const [query, setQuery] = useSearchParams();
  const mode: AuthMode = query.get("mode") === "signup" ? "signup" : "login";
  const redirectTo = getSafeRedirect(query.get("redirect"));
  const addAccount = query.get("addAccount") === "1";
  useRouteDocumentTitle(mode === "signup" ? t("Sign up") : t("Log in"));

  const changeMode = (next: AuthMode) =>
    setQuery(
      {
        ...(redirectTo && { redirect: redirectTo }),
        ...(addAccount && { addAccount: "1" }),
        ...(next === "signup" && { mode: next }),
      },
      { replace: true },
    );

  return (
    <AuthScreen
      mode={mode}
      onModeChange={changeMode}
      redirectTo={redirectTo}
      onCancelAddAccount={addAccount ? () => void navigate("/home") : undefined}
    />
  );
}
