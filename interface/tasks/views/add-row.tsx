import { msg } from "@shared/i18n/msg";
import { type KeyboardEvent, useEffect, useRef, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { currentAccountSession } from "../../data/client-caches";
import { giveDraftBack, useDraftText, writeDraft } from "../../data/drafts";
import { classNames, RdIcon } from "../../kit";
import type { TaskScope } from "../store/scope";
import { resolveTasksListScopeKey } from "./list/collapsed-groups";
import "./add-row.css";

export const inlineTitleDraftKey = (scope: TaskScope, groupKey: string): string =>
  `title:${resolveTasksListScopeKey(scope)}:${groupKey}`;

interface TaskInlineCreateInputProps {
  /** Under it a title that is half typed waits while another page or view is shown. */
  draftKey: string;
  takesFocus: boolean;
  /** Tells of its own failure, and rejects. */
  onSubmit: (title: string) => Promise<unknown>;
  /** Told whether a key asked for it, and the focus has nowhere to go. */
  onCancel: (byKey: boolean) => void;
  placeholder?: string;
}

/** Takes one title after another. It never waits for an answer: one that could not be saved comes back. */
export function TaskInlineCreateInput({
  draftKey,
  takesFocus,
  onSubmit,
  onCancel,
  placeholder = msg("Task title…"),
}: TaskInlineCreateInputProps) {
  const { t } = useTranslation();
  const inputRef = useRef<HTMLInputElement>(null);
  const text = useDraftText(draftKey);
  const [savingCount, setSavingCount] = useState(0);
  useEffect(() => void (takesFocus && inputRef.current?.focus()), [takesFocus]);

  const submit = async () => {
    const title = text.trim();
    if (!title) {
      return;
    }
    const session = currentAccountSession();
    setSavingCount((count) => count + 1);
    writeDraft(draftKey, "");
    try {
      await onSubmit(title);
    } catch {
      // The user has been told, and can try again.
      if (session === currentAccountSession()) {
        giveDraftBack(draftKey, title);
      }
    }
    setSavingCount((count) => count - 1);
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
      writeDraft(draftKey, "");
      onCancel(true);
    }
  };
  return (
    <input
      ref={inputRef}
      className="task-inline-create"
      aria-label={t("New task title")}
      placeholder={t(placeholder)}
      autoComplete="off"
      value={text}
      onChange={({ target }) => writeDraft(draftKey, target.value)}
      onKeyDown={handleKey}
      onBlur={() => {
        if (!text.trim() && savingCount === 0) {
          onCancel(false);
        }
      }}
    />
  );
}

interface TaskAddRowProps {
  draftKey: string;
  onCreate: TaskInlineCreateInputProps["onSubmit"];
  label?: string;
  placeholder?: string;
  className?: string;
  /** Shows the input without a press on the row. */
  open?: boolean;
  /** Something else opens it, and nothing is shown until then. */
  buttonless?: boolean;
  onClose?: TaskInlineCreateInputProps["onCancel"];
}

export function TaskAddRow({ onCreate, label = msg("Add task"), placeholder = label, ...row }: TaskAddRowProps) {
  const { t } = useTranslation();
  const buttonRef = useRef<HTMLButtonElement>(null);
  const [revealed, setRevealed] = useState(false);
  // A row that was typed in stays, and comes back with its page, but without taking the focus.
  const [isTypedIn, setTypedIn] = useState(false);
  if (useDraftText(row.draftKey) !== "" && !isTypedIn) {
    setTypedIn(true);
  }
  const isAskedFor = revealed || row.open === true;
  const close = (byKey: boolean) => {
    setRevealed(false);
    setTypedIn(false);
    row.onClose?.(byKey);
    if (byKey) {
      requestAnimationFrame(() => buttonRef.current?.focus());
    }
  };
  return isAskedFor || isTypedIn ? (
    <div className={classNames("rd-add", "rd-add--open", row.className)}>
      <RdIcon name="plus" size="sm" />
      <TaskInlineCreateInput
        draftKey={row.draftKey}
        takesFocus={isAskedFor}
        placeholder={placeholder}
        onSubmit={onCreate}
        onCancel={close}
      />
    </div>
  ) : row.buttonless ? null : (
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
