import { DEFAULT_WEEKDAYS } from "@shared/common/weekdays";
import { msg } from "@shared/i18n/msg";
import type { RecurringTask } from "@shared/productivity/recurring-tasks";
import { useTranslation } from "../../base/i18n";
import { dispatchTasksDataChanged } from "../../data/data-events";
import { dayKeyFromDate } from "../../kit/dates/days";
import { changedFields } from "../../kit/fields/forms";
import { useTaskCategories } from "../../tasks/categories/use-task-categories";
import { OptionalChip, PriorityChip, ReminderChip } from "../../tasks/form/chips";
import { areTaskCategoriesSynced } from "../../tasks/model/categories";
import {
  buildPersonalRecurringTaskPayload,
  buildTeamRecurringTaskPayload,
  buildUpdateRecurringTaskPayload,
  type RecurringTaskFormInput,
  recurringTaskToFormInput,
  validateRecurringScheduleDays,
} from "../../tasks/model/recurring-payloads";
import type { ItemDialog } from "../library/item-dialog";
import { ItemFormDialog, type ItemFormTexts, itemValuesOf, useItemForm } from "../library/item-form";
import { editedSharing } from "../library/sharing";
import { useRecurringTasks } from "./provider";
import { RecurringRepeatFields, type ScheduleValues } from "./repeat-fields";

const FIELD_TEXTS = { idPrefix: msg("recurring"), placeholder: msg("Recurring task") };

const TEXTS: ItemFormTexts = {
  noun: msg("recurring task"),
  create: {
    ...FIELD_TEXTS,
    title: msg("New recurring task"),
    submit: msg("Create recurring task"),
    saved: msg("Recurring task created"),
    failed: msg("Could not create recurring task."),
  },
  edit: {
    ...FIELD_TEXTS,
    title: msg("Edit recurring task"),
    saved: msg("Recurring task updated"),
    failed: msg("Could not update recurring task."),
  },
};

/** The priority, category and reminder are only set for existing rules. */
type RuleValues = ScheduleValues & Pick<RecurringTaskFormInput, "priority" | "category" | "reminderMinutesBefore">;

function ruleValuesOf(rule: RecurringTask | null): RuleValues {
  if (!rule) {
    const dueDate = dayKeyFromDate(new Date());
    return { frequency: "weekly", interval: 1, daysOfWeek: DEFAULT_WEEKDAYS, dueDate, dueTime: "09:00" };
  }
  const { frequency, interval } = rule;
  const { daysOfWeek, dueDate, dueTime, priority, category, reminderMinutesBefore } = recurringTaskToFormInput(rule);
  return { frequency, interval, daysOfWeek, dueDate, dueTime, priority, category, reminderMinutesBefore };
}

export function RecurringTaskDialog({ dialog, onCancel }: { dialog: ItemDialog<RecurringTask>; onCancel: () => void }) {
  const { t } = useTranslation();
  const { scope, teamScope, createRecurringTask, updateRecurringTask } = useRecurringTasks();
  const { lifeContext } = scope;
  const { categories } = useTaskCategories(lifeContext, true);
  const form = useItemForm({
    dialog,
    texts: TEXTS,
    initial: { ...itemValuesOf(dialog.item), ...ruleValuesOf(dialog.item) },
    check: ({ frequency, daysOfWeek }) => ({
      daysOfWeek: validateRecurringScheduleDays(frequency, daysOfWeek),
      __general__:
        !areTaskCategoriesSynced(categories) && t("Task categories are still loading. Try again in a moment."),
    }),
    async create(values) {
      await createRecurringTask(
        teamScope
          ? buildTeamRecurringTaskPayload(values, values.visibility, values.sharedWithUserIds, categories)
          : buildPersonalRecurringTaskPayload(values, lifeContext, categories),
      );
      // Reload the tasks, because the service may already have created the first one.
      dispatchTasksDataChanged({ force: true, ...(teamScope ? { teamId: teamScope.teamId } : { lifeContext }) });
    },
    patchOf(stored, edit) {
      const input = recurringTaskToFormInput(stored);
      const payloadOf = (changed: Partial<typeof edit.values>) =>
        buildUpdateRecurringTaskPayload({ ...input, ...changed }, stored, categories);
      return {
        ...changedFields(payloadOf({}), payloadOf(edit.changed)),
        // Without it, the days would have no effect if somebody has chosen another frequency.
        ...("daysOfWeek" in edit.changed && { frequency: edit.values.frequency }),
        ...editedSharing(scope, stored, edit),
      };
    },
    update: updateRecurringTask,
  });
  const { priority, category = null, reminderMinutesBefore = null } = form.values;
  return (
    <ItemFormDialog dialog={dialog} texts={TEXTS} scope={scope} form={form} onCancel={onCancel}>
      <RecurringRepeatFields values={form.values} daysError={form.errors.daysOfWeek} onChange={form.set}>
        {priority && (
          <>
            <PriorityChip value={priority} onChange={(next) => form.set({ priority: next })} />
            {!teamScope && (
              <OptionalChip
                label={t("Category")}
                icon="tag"
                value={category}
                options={categories.map(({ id, name, color }) => ({ value: id, label: name, color }))}
                onChange={(next) => form.set({ category: next })}
              />
            )}
            <ReminderChip
              value={reminderMinutesBefore}
              onChange={(next) => form.set({ reminderMinutesBefore: next })}
            />
          </>
        )}
      </RecurringRepeatFields>
    </ItemFormDialog>
  );
}
