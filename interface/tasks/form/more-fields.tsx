import { msg } from "@shared/i18n/msg";
import { flushSync } from "react-dom";
import { useTranslation } from "../../base/i18n";
import type { Draft } from "../../data/drafts";
import { ComposeWeekdayRow } from "../../kit/fields/compose-weekday-row";
import { SegmentedControl } from "../../kit/fields/segmented-control";
import { parseTags } from "../model/form-values";
import { TaskChecklistEditor } from "./checklist-editor";
import { TaskEstimateInput } from "./estimate-input";
import { TaskDetailPropRow } from "./prop-row";
import {
  hasFieldsLostToRepeat,
  resolveTaskFormRepeatValue,
  type TaskFormFieldProps,
  taskFormRepeatPatch,
} from "./rules";
import { TagChipInput } from "./tag-chip-input";
import "../../kit/fields/form-field.css";

const TASK_FORM_REPEAT_OPTIONS = [
  { value: "never", label: msg("Never") },
  { value: "daily", label: msg("Daily") },
  { value: "weekly", label: msg("Weekly") },
  { value: "monthly", label: msg("Monthly") },
] as const;

interface TaskFormMorePanelProps extends TaskFormFieldProps {
  open: boolean;
  onOpen: () => void;
  showRepeat: boolean;
  subtaskDraft: Draft;
}

/** Stays mounted while closed, so that the browser still validates the estimate. */
export function TaskFormMorePanel({ values, onPatch, open, onOpen, showRepeat, subtaskDraft }: TaskFormMorePanelProps) {
  const { t } = useTranslation();
  const repeat = resolveTaskFormRepeatValue(values);
  return (
    <fieldset className="task-form__more" aria-label={t("More fields")} hidden={!open}>
      <TaskDetailPropRow label={t("Tags")}>
        <TagChipInput
          id="task-form-tags"
          placeholder={t("Add tag")}
          showPlus
          tags={parseTags(values.tagsText)}
          onChange={(tags) => onPatch({ tagsText: tags.join(", ") })}
        />
      </TaskDetailPropRow>
      {showRepeat && (
        <TaskDetailPropRow label={t("Repeat")}>
          <SegmentedControl
            ariaLabel={t("Repeat")}
            options={TASK_FORM_REPEAT_OPTIONS.map(({ value, label }) => ({ value, label: t(label) }))}
            value={repeat}
            onChange={(choice) => onPatch(taskFormRepeatPatch(choice))}
          />
        </TaskDetailPropRow>
      )}
      {showRepeat && repeat === "weekly" && (
        <TaskDetailPropRow label={t("On", { context: "field" })}>
          <ComposeWeekdayRow
            value={values.recurrenceDaysOfWeek}
            onChange={(recurrenceDaysOfWeek) => onPatch({ recurrenceDaysOfWeek })}
          />
        </TaskDetailPropRow>
      )}
      <TaskDetailPropRow label={t("Estimate")}>
        <TaskEstimateInput
          id="task-form-estimate"
          value={values.estimateHours}
          onChange={(event) => onPatch({ estimateHours: event.target.value })}
          // Open the fields before the browser tries to focus the invalid one.
          onInvalid={() => flushSync(onOpen)}
        />
      </TaskDetailPropRow>
      <TaskChecklistEditor
        items={values.checklistItems}
        draft={subtaskDraft}
        onChange={(checklistItems) => onPatch({ checklistItems })}
      />
      {showRepeat && hasFieldsLostToRepeat(values) && (
        <p className="ui-field__hint" role="status">
          {t("A recurring task is saved without its project, estimate and subtasks.")}
        </p>
      )}
    </fieldset>
  );
}
