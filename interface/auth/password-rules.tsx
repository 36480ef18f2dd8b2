import { passwordRuleChecks } from "@shared/account/sign-up-rules";
import { useTranslation } from "../base/i18n";
import { classNames } from "../kit/class-names";
import { RdIcon } from "../kit/rd-icon";
import "./password-rules.css";

/** Lists the rules that a new password doesn't meet yet. The form checks them when it is submitted. */
export function AuthPasswordRules({ password }: { password: string }) {
  const { t } = useTranslation();
  return (
    <ul className="password-rules" aria-live="polite">
      {passwordRuleChecks(password).map(({ id, label, met }) => (
        <li key={id} className={classNames("password-rules__rule", met && "is-met")}>
          {met && <RdIcon name="check" size="sm" />}
          {t(label)}
        </li>
      ))}
    </ul>
  );
}
