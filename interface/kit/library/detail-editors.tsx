import { DESCRIPTION_MAX_LENGTH, TITLE_MAX_LENGTH } from "@shared/common/limits";
import { type KeyboardEvent, useEffect, useEffectEvent, useRef, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { onLeaving } from "../../data/pending-writes";
import { TextArea } from "../fields/text-area";
import "./detail-editors.css";

interface LibraryDetailTitleProps {
  value: string;
  placeholder: string;
  /** Shows its own errors. */
  onSave: (title: string) => Promise<unknown>;
}

/** An editable heading. It saves when it loses the focus, and Escape undoes the typing. Give it a `key` per item. */
export function LibraryDetailTitle({ value, placeholder, onSave }: LibraryDetailTitleProps) {
  const { t } = useTranslation();
  /** The text while it is being edited or saved, otherwise null. */
  const [draft, setDraft] = useState<string | null>(null);
  const typed = useRef<string | null>(null);
  const sent = useRef<string | null>(null);

  const commit = async () => {
    const title = typed.current?.trim();
    typed.current = null;
    if (title && title !== (sent.current ?? value)) {
      sent.current = title;
      setDraft(title);
      await onSave(title);
      sent.current = sent.current === title ? null : sent.current;
    }
    setDraft(typed.current ?? sent.current);
  };
  // A field that is unmounted, or whose window closes, gets no blur event.
  const leave = useEffectEvent(() => void commit());
  useEffect(() => {
    const stopListening = onLeaving(() => leave());
    return () => {
      stopListening();
      leave();
    };
  }, []);

  const leaveByKey = (event: KeyboardEvent<HTMLInputElement>) => {
    if (event.nativeEvent.isComposing) {
      return;
    }
    if (event.key === "Escape") {
      event.stopPropagation();
      typed.current = null;
    }
    if (event.key === "Escape" || event.key === "Enter") {
      event.currentTarget.blur();
    }
  };
  return (
    <input
      className="inline-title"
      data-saved-when-left
      aria-label={t("Title")}
      placeholder={placeholder}
      maxLength={TITLE_MAX_LENGTH}
      autoComplete="off"
      value={draft ?? value}
      onChange={({ target }) => {
        typed.current = target.value;
        setDraft(target.value);
      }}
      onKeyDown={leaveByKey}
      onBlur={() => void commit()}
    />
  );
}

interface LibraryDetailDescriptionProps {
  /** The result of `useAutosave`. */
  autosave: { text: string; setText: (text: string) => void; flush: () => unknown };
  disabled?: boolean;
}

export function LibraryDetailDescription({ autosave, disabled }: LibraryDetailDescriptionProps) {
  const { t } = useTranslation();
  return (
    <TextArea
      className="inline-text"
      aria-label={t("Description")}
      placeholder={t("Add a description…")}
      maxLength={DESCRIPTION_MAX_LENGTH}
      rows={1}
      disabled={disabled}
      value={autosave.text}
      onChange={({ target }) => autosave.setText(target.value)}
      onBlur={() => void autosave.flush()}
    />
  );
}
