import { useTranslation } from "../base/i18n";
import "./auth-or.css";

/** The line "or" between two ways to sign in. */
export function AuthOr() {
  const { t } = useTranslation();
  return <div className="auth__or">{t("or")}</div>;
}
