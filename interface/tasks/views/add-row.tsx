import { TITLE_MAX_LENGTH } from "@shared/common/limits";
import { msg } from "@shared/i18n/msg";
import { type KeyboardEvent, useEffect, useRef, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { onceReleased } from "../../base/pointer-release";
import { currentAccountSession } from "../../data/client-caches";
import { giveEntryBack, useEntryDraft, useHasEntries } from "../../data/entry-drafts";
import { classNames } from "../../kit/class-names";
import { RdIcon } from "../../kit/rd-icon";
import type { TasksContextValue } from "../store/context";
import { isTaskGone } from "../store/task-drafts";
import { resolveTasksListScopeKey } from "./list/collapsed-groups";
import "../../kit/rows/rows.css";
import "./add-row.css";

/** A title typed on a project's page belongs to that project only. */
export const inlineTitleDraftKey = (
  { scopeMeta, lockedProjectId = "" }: Pick<TasksContextValue, "scopeMeta" | "lockedProjectId">,
  groupKey: string,
): string => `title:${resolveTasksListScopeKey(scopeMeta.scope)}:${lockedProjectId}:${groupKey}`;

interface TaskInlineCreateInputProps {
  /** The key of the draft that keeps an unfinished title while another page or view is shown. */
  draftKey: string;
  takesFocus: boolean;
  /** Shows its own errors, and rejects. */
  onSubmit: (title: string) => Promise<unknown>;
  /** `byKey` tells whether the keyboard was used, so that the focus has to be moved. */
  onCancel: (byKey: boolean) => void;
  placeholder?: string;
}

/** An input for several titles in a row. It never waits for an answer. A title that can't be saved comes back on its
 * own, never together with the next one. */
export function TaskInlineCreateInput({
  draftKey,
  takesFocus,
  onSubmit,
  onCancel,
  placeholder = msg("Task title…"),
}: TaskInlineCreateInputProps) {
  const { t } = useTranslation();
  const [text, setText, inputRef] = useEntryDraft(draftKey);
  useEffect(() => void (takesFocus && inputRef.current?.focus()), [takesFocus, inputRef]);

  const submit = async () => {
    const title = text.trim();
    if (!title) {
      return;
    }
    const session = currentAccountSession();
    setText("");
    try {
      await onSubmit(title);
    } catch (failure) {
      // The error has been shown, and the user can try again. Without the team, there is no field any more.
      if (session === currentAccountSession() && !isTaskGone(failure)) {
        giveEntryBack(draftKey, title);
      }
    }
  };
  const submitOrCancel = (event: KeyboardEvent) => {
    if (event.nativeEvent.isComposing) {
      return;
    }
    if (event.key === "Enter") {
      event.preventDefault();
      void submit();
    } else if (event.key === "Escape") {
      event.preventDefault();
      setText("");
      onCancel(true);
    }
  };
  return (
    <input
      ref={inputRef}
      className="task-inline-create"
      aria-label={t("New task title")}
      placeholder={t(placeholder)}
      maxLength={TITLE_MAX_LENGTH}
      autoComplete="off"
      value={text}
      onChange={({ target }) => setText(target.value)}
      onKeyDown={submitOrCancel}
      onBlur={() => {
        // A title that is still being sent opens the row again if it can't be saved.
        if (!text.trim()) {
          onceReleased(() => onCancel(false));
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
  /** Shows the input without a click on the row. */
  open?: boolean;
  /** Shows nothing until `open` is set. */
  buttonless?: boolean;
  onClose?: TaskInlineCreateInputProps["onCancel"];
}

export function TaskAddRow({ onCreate, label = msg("Add task"), placeholder = label, ...row }: TaskAddRowProps) {
  const { t } = useTranslation();
  const buttonRef = useRef<HTMLButtonElement>(null);
  const [revealed, setRevealed] = useState(false);
  // If the user has typed something, the input stays open when the page is shown again, without taking the focus.
  const [isTypedIn, setTypedIn] = useState(false);
  if (useHasEntries(row.draftKey) && !isTypedIn) {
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
