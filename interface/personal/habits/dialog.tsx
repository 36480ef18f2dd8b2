import { msg } from "@shared/i18n/msg";
import type { Habit } from "@shared/productivity/habits";
import { useTranslation } from "../../base/i18n";
import { ColorChoicePicker } from "../../kit/colors/color-choice-picker";
import { ComposeWeekdayRow } from "../../kit/fields/compose-weekday-row";
import { validateScheduleDays } from "../../kit/fields/forms";
import { PersonalComposeChipRow } from "../../kit/form-dialog/chip-row";
import { LibraryChipSelect } from "../../kit/library/chip-select";
import type { ItemDialog } from "../library/item-dialog";
import { createdText, editedText, ItemFormDialog, type ItemFormTexts, useItemForm } from "../library/item-form";
import { editedSharing, sharingPayload } from "../library/sharing";
import { editedHabitSettings, habitSettings, habitValuesOf } from "./form-values";
import { useHabits } from "./provider";
import { HabitReminderSelect } from "./reminder-select";
import { formatHabitTargetLabel } from "./schedule-label";

const TEXTS: ItemFormTexts = {
  noun: msg("habit"),
  create: {
    idPrefix: "habit",
    title: msg("New habit"),
    placeholder: msg("Habit name"),
    submit: msg("Create habit"),
    saved: msg("Habit created"),
    failed: msg("Could not create habit"),
  },
  edit: {
    idPrefix: "habit-edit",
    title: msg("Edit habit"),
    placeholder: msg("Habit name"),
    saved: msg("Habit updated"),
    failed: msg("Could not update habit"),
  },
};

const HABIT_TARGET_PRESETS = [1, 2, 3, 4, 5];

const buildHabitTargetOptions = (current: number) =>
  [...new Set([...HABIT_TARGET_PRESETS, current])].map((value) => ({ value, label: formatHabitTargetLabel(value) }));

export function HabitDialog({ dialog, onCancel }: { dialog: ItemDialog<Habit>; onCancel: () => void }) {
  const { t } = useTranslation();
  const { scope, createHabit, updateHabit } = useHabits();
  const form = useItemForm({
    dialog,
    texts: TEXTS,
    initial: habitValuesOf(dialog.item),
    check: ({ daysOfWeek }) => ({ daysOfWeek: validateScheduleDays(daysOfWeek, "habit") }),
    create: (values) =>
      createHabit({ ...createdText(values), ...habitSettings(values), ...sharingPayload(scope, values) }),
    patchOf: (stored, edit) => ({
      ...editedText(edit.changed),
      ...editedHabitSettings(edit),
      ...editedSharing(scope, stored, edit),
    }),
    update: updateHabit,
  });
  const { values, set } = form;
  return (
    <ItemFormDialog dialog={dialog} texts={TEXTS} scope={scope} form={form} onCancel={onCancel}>
      <ComposeWeekdayRow
        value={values.daysOfWeek}
        error={form.errors.daysOfWeek}
        onChange={(daysOfWeek) => set({ daysOfWeek })}
      />
      <PersonalComposeChipRow>
        <ColorChoicePicker ariaLabel={t("Habit color")} value={values.color} onChange={(color) => set({ color })} />
        <LibraryChipSelect
          icon="target"
          ariaLabel={t("Daily target")}
          options={buildHabitTargetOptions(values.targetCount)}
          value={values.targetCount}
          onChange={(targetCount) => set({ targetCount })}
        />
        <HabitReminderSelect id={`${form.idPrefix}-reminder`} {...form.text("reminderTime")} />
      </PersonalComposeChipRow>
    </ItemFormDialog>
  );
}
