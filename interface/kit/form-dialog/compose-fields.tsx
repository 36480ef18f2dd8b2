import { DESCRIPTION_MAX_LENGTH, TITLE_MAX_LENGTH } from "@shared/common/limits";
import type { ComponentProps } from "react";
import { useTranslation } from "../../base/i18n";
import { classNames } from "../class-names";
import { FieldError } from "../fields/field-error";
import { MentionTextarea } from "../mentions/mention-textarea";
import type { MentionUser } from "../mentions/people";
import "../fields/form-field.css";
import "./form-dialog.css";

interface PersonalComposeTitleProps
  extends Pick<ComponentProps<"input">, "autoFocus" | "onBlur" | "onKeyDown" | "placeholder" | "readOnly" | "ref"> {
  id: string;
  value: string;
  onChange: (text: string) => void;
  error?: string | null;
  required?: boolean;
  tourTarget?: string;
}

/** The input for the name of a new item, in the size of a title. */
export function PersonalComposeTitle({
  id,
  value,
  onChange,
  error,
  placeholder,
  required = true,
  tourTarget,
  ...events
}: PersonalComposeTitleProps) {
  const { t } = useTranslation();
  const errorId = `${id}-error`;
  return (
    <div className="ui-field">
      <input
        {...events}
        id={id}
        className="compose__title"
        aria-label={t("Title")}
        aria-invalid={error ? true : undefined}
        aria-describedby={error ? errorId : undefined}
        placeholder={placeholder ?? t("Title")}
        maxLength={TITLE_MAX_LENGTH}
        spellCheck={false}
        autoComplete="off"
        required={required}
        data-tour-target={tourTarget}
        value={value}
        onChange={(event) => onChange(event.target.value)}
      />
      <FieldError id={errorId}>{error}</FieldError>
    </div>
  );
}

interface PersonalComposeDescriptionProps {
  id: string;
  value: string;
  onChange: (text: string) => void;
  placeholder?: string;
  readOnly?: boolean;
  rows?: number;
  className?: string;
  mentionScopeUsers?: readonly MentionUser[];
}

export function PersonalComposeDescription({
  placeholder,
  rows = 3,
  className,
  ...field
}: PersonalComposeDescriptionProps) {
  const { t } = useTranslation();
  return (
    <MentionTextarea
      {...field}
      className={classNames("compose__text", className)}
      aria-label={t("Description")}
      placeholder={placeholder ?? t("Add a description…")}
      maxLength={DESCRIPTION_MAX_LENGTH}
      rows={rows}
    />
  );
}
