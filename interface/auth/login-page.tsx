import { useSearchParams } from "react-router";
import { useRouteDocumentTitle } from "../app/document-title";
import { useTranslation } from "../app/i18n";
import { getSafeRedirect } from "../app/launch-path";
import { type AuthMode, AuthScreen } from "./auth-screen";

export default function LoginPage() {
  const { t } = useTranslation();
  const [query, setQuery] = useSearchParams();
  const mode: AuthMode = query.get("mode") === "signup" ? "signup" : "login";
  const redirectTo = getSafeRedirect(query.get("redirect"));
  useRouteDocumentTitle(mode === "signup" ? t("Sign up") : t("Log in"));

  const changeMode = (next: AuthMode) =>
    setQuery(
      { ...(redirectTo && { redirect: redirectTo }), ...(next === "signup" && { mode: next }) },
      { replace: true },
    );

  return <AuthScreen mode={mode} onModeChange={changeMode} redirectTo={redirectTo} />;
}
