import { TITLE_MAX_LENGTH } from "@shared/common/limits";
import { english, msg } from "@shared/i18n/msg";
import type { Goal } from "@shared/productivity/goals";
import { useRef, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { watchAccount } from "../../data/write-queue";
import { Chip } from "../../kit/chip";
import { classNames } from "../../kit/class-names";
import { ColorChoicePicker } from "../../kit/colors/color-choice-picker";
import { DatePicker } from "../../kit/date-picker/date-picker";
import { ComposeChipPopover } from "../../kit/floating/compose-chip-popover";
import { PersonalComposeChipRow } from "../../kit/form-dialog/chip-row";
import { RdIcon } from "../../kit/rd-icon";
import type { ItemDialog } from "../library/item-dialog";
import { ItemFormDialog, type ItemFormTexts, useItemForm } from "../library/item-form";
import { editedSharing, sharingPayload } from "../library/sharing";
import { RoutineStepsField } from "../library/steps-field";
import { buildGoalCreatePayload, buildGoalUpdatePayload, goalValuesOf } from "./form-values";
import { useAddToMonthFocus } from "./month-focus";
import { useGoals } from "./provider";
import "./dialog.css";

const TEXTS: ItemFormTexts = {
  noun: msg("goal"),
  create: {
    idPrefix: "goal",
    title: msg("New goal"),
    placeholder: msg('Goal name, like "Run a 5K"'),
    submit: msg("Create goal"),
    saved: msg("Goal created"),
    failed: msg("Could not create goal"),
  },
  edit: {
    idPrefix: "edit-goal",
    title: msg("Edit goal"),
    placeholder: msg("Title"),
    saved: msg("Goal updated"),
    failed: msg("Could not update goal"),
  },
};

export function GoalDialog({ dialog, onCancel }: { dialog: ItemDialog<Goal>; onCancel: () => void }) {
  const { t } = useTranslation();
  const { scope, teamScope, createGoal, updateGoal } = useGoals();
  const addToMonthFocus = useAddToMonthFocus();
  const form = useItemForm({
    dialog,
    texts: TEXTS,
    initial: goalValuesOf(dialog.item),
    async create(values) {
      const isSameAccount = watchAccount();
      const { id } = await createGoal({ ...buildGoalCreatePayload(values), ...sharingPayload(scope, values) });
      if (values.focusThisMonth && isSameAccount()) {
        await addToMonthFocus(id);
      }
    },
    patchOf: (stored, edit) => ({ ...buildGoalUpdatePayload(stored, edit), ...editedSharing(scope, stored, edit) }),
    update: updateGoal,
  });
  const { values, set, idPrefix } = form;
  return (
    <ItemFormDialog dialog={dialog} texts={TEXTS} scope={scope} form={form} onCancel={onCancel}>
      <PersonalComposeChipRow>
        <ColorChoicePicker ariaLabel={t("Goal color")} value={values.color} onChange={(color) => set({ color })} />
        <DatePicker
          {...form.text("targetDate")}
          composeChip
          id={`${idPrefix}-target-date`}
          aria-label={t("Target date")}
          placeholder={t("Target date")}
          prefix={t("Target")}
        />
        {!dialog.item && (
          <>
            <ComposeMilestoneChip {...form.text("milestoneTitle")} />
            <ComposeFocusMonthChip
              selected={values.focusThisMonth}
              disabled={teamScope !== null}
              onToggle={() => set({ focusThisMonth: !values.focusThisMonth })}
            />
          </>
        )}
      </PersonalComposeChipRow>
      {dialog.item && (
        <RoutineStepsField
          idPrefix={idPrefix}
          label={t("Milestones")}
          hint={t("Drag to reorder milestones.")}
          itemNoun={t("Milestone")}
          addLabel={t("Add milestone")}
          value={values.milestones}
          onChange={(milestones) => set({ milestones })}
        />
      )}
    </ItemFormDialog>
  );
}

function ComposeMilestoneChip({ value, onChange }: { value: string; onChange: (title: string) => void }) {
  const { t } = useTranslation();
  const chipRef = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState(false);
  const title = value.trim();
  return (
    <>
      <Chip
        ref={chipRef}
        as="button"
        variant="filter"
        className={classNames("milestone-chip", !title && "is-unset")}
        icon={<RdIcon name="checklist" size="sm" />}
        aria-expanded={open}
        onClick={() => setOpen(!open)}
      >
        <span className="clip">{title || t("Milestones")}</span>
      </Chip>
      <ComposeChipPopover
        open={open}
        anchorRef={chipRef}
        className="milestone-chip__popover"
        maxHeight={80}
        onDismiss={() => setOpen(false)}
      >
        <input
          className="ui-input"
          aria-label={t("First milestone")}
          placeholder={t("First milestone")}
          maxLength={TITLE_MAX_LENGTH}
          autoComplete="off"
          value={value}
          onChange={({ target }) => onChange(target.value)}
        />
      </ComposeChipPopover>
    </>
  );
}

interface ComposeFocusMonthChipProps {
  selected: boolean;
  disabled: boolean;
  onToggle: () => void;
}

const ComposeFocusMonthChip = ({ selected, disabled, onToggle }: ComposeFocusMonthChipProps) => (
  <Chip
    as="button"
    variant="filter"
    className={classNames("focus-month-chip", !selected && "is-unset")}
    icon={<RdIcon name="star" size="sm" />}
    selected={selected}
    aria-pressed={selected}
    disabled={disabled}
    onClick={onToggle}
  >
    {english("Focus this month")}
  </Chip>
);
