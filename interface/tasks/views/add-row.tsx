import { msg } from "@shared/i18n/msg";
import { type KeyboardEvent, useEffect, useRef, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { classNames, RdIcon } from "../../kit";
import "./add-row.css";

interface TaskInlineCreateInputProps {
  /** Tells of its own failure, and rejects. */
  onSubmit: (title: string) => Promise<unknown>;
  /** Told whether a key asked for it, and the focus has nowhere to go. */
  onCancel: (byKey: boolean) => void;
  placeholder?: string;
}

/** Takes one title after another. One that could not be saved stays. */
export function TaskInlineCreateInput({
  onSubmit,
  onCancel,
  placeholder = msg("Task title…"),
}: TaskInlineCreateInputProps) {
  const { t } = useTranslation();
  const inputRef = useRef<HTMLInputElement>(null);
  const [text, setText] = useState("");
  const [saving, setSaving] = useState(false);
  useEffect(() => inputRef.current?.focus(), []);

  const submit = async () => {
    const title = text.trim();
    if (!title || saving) {
      return;
    }
    setSaving(true);
    try {
      await onSubmit(title);
      setText("");
    } catch {
      // The user has been told, and can try again.
    }
    setSaving(false);
    // Unless they have gone on to another control meanwhile.
    if (document.activeElement === document.body) {
      inputRef.current?.focus();
    }
  };
  const handleKey = (event: KeyboardEvent) => {
    if (event.nativeEvent.isComposing) {
      return;
    }
    if (event.key === "Enter") {
      event.preventDefault();
      void submit();
    } else if (event.key === "Escape") {
      event.preventDefault();
      onCancel(true);
    }
  };
  return (
    <input
      ref={inputRef}
      className="task-inline-create"
      aria-label={t("New task title")}
      aria-busy={saving}
      placeholder={t(placeholder)}
      autoComplete="off"
      readOnly={saving}
      value={text}
      onChange={(event) => setText(event.target.value)}
      onKeyDown={handleKey}
      onBlur={() => {
        if (!text.trim() && !saving) {
          onCancel(false);
        }
      }}
    />
  );
}

interface TaskAddRowProps {
  onCreate: TaskInlineCreateInputProps["onSubmit"];
  label?: string;
  placeholder?: string;
  className?: string;
  /** Shows the input without a press on the row. */
  open?: boolean;
  onClose?: TaskInlineCreateInputProps["onCancel"];
}

export function TaskAddRow({ onCreate, label = msg("Add task"), placeholder = label, ...row }: TaskAddRowProps) {
  const { t } = useTranslation();
  const buttonRef = useRef<HTMLButtonElement>(null);
  const [revealed, setRevealed] = useState(false);
  const close = (byKey: boolean) => {
    setRevealed(false);
    row.onClose?.(byKey);
    if (byKey) {
      requestAnimationFrame(() => buttonRef.current?.focus());
    }
  };
  return revealed || row.open ? (
    <div className={classNames("rd-add", "rd-add--open", row.className)}>
      <RdIcon name="plus" size="sm" />
      <TaskInlineCreateInput placeholder={placeholder} onSubmit={onCreate} onCancel={close} />
    </div>
  ) : (
    <button
      ref={buttonRef}
      type="button"
      className={classNames("rd-add", row.className)}
      onClick={() => setRevealed(true)}
    >
      <RdIcon name="plus" size="sm" />
      {t(label)}
    </button>
  );
}
