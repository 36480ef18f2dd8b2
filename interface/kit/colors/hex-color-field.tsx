import { type KeyboardEventHandler, type ReactNode, useId } from "react";
import { useTranslation } from "../../base/i18n";
import { FieldError } from "../fields/field-error";
import { buildDescribedByIds } from "../fields/form-field";
import "./color-choice-picker.css";
import "../fields/form-field.css";

interface HexColorFieldProps {
  label: string;
  placeholder: string;
  text: string;
  /** The colour in the system's colour input. */
  color: string;
  error: string | undefined;
  onType: (text: string) => void;
  onPick: (color: string) => void;
  "aria-label"?: string;
  onKeyDown?: KeyboardEventHandler<HTMLInputElement>;
  /** Shown at the end of the row. */
  children?: ReactNode;
}

/** A field for any colour, typed or picked with the system's colour input. */
export function HexColorField({ label, text, color, error, onType, onPick, children, ...input }: HexColorFieldProps) {
  const { t } = useTranslation();
  const fieldId = useId();
  const { errorId } = buildDescribedByIds(fieldId, { error });
  return (
    <div className="ui-field">
      <label className="ui-field__label" htmlFor={fieldId}>
        {label}
      </label>
      <div className="ui-colors__custom">
        <input
          {...input}
          id={fieldId}
          className="ui-input"
          maxLength={7}
          spellCheck={false}
          autoComplete="off"
          aria-invalid={Boolean(error)}
          aria-describedby={errorId}
          value={text}
          onChange={(event) => onType(event.target.value)}
        />
        <input
          className="ui-colors__well"
          type="color"
          aria-label={t("Pick a custom color")}
          value={color}
          onChange={(event) => onPick(event.target.value)}
        />
        {children}
      </div>
      <FieldError id={errorId}>{error}</FieldError>
    </div>
  );
}
