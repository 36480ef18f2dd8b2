import { type ComponentProps, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { Button } from "../button";
import { classNames } from "../class-names";
import { RdIcon } from "../rd-icon";
import "./form-field.css";

type PasswordFieldProps = Omit<ComponentProps<"input">, "type">;

export function PasswordField({ className, disabled, ...input }: PasswordFieldProps) {
  const { t } = useTranslation();
  const [visible, setVisible] = useState(false);
  return (
    <span className={classNames("ui-input", disabled && "is-disabled", className)}>
      <input {...input} type={visible ? "text" : "password"} disabled={disabled} />
      <Button
        variant="ghost"
        size="sm"
        className="ui-btn--icon"
        aria-label={visible ? t("Hide password") : t("Show password")}
        aria-pressed={visible}
        disabled={disabled}
        onClick={() => setVisible(!visible)}
      >
        <RdIcon name={visible ? "eyeoff" : "eye"} size="sm" />
      </Button>
    </span>
  );
}
