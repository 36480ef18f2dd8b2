import { AUTOMATION_LIMITS } from "@shared/company/automations/limits";
import type { AutomationAssigneeRef, AutomationPersonRef } from "@shared/company/automations/people";
import { AUTOMATION_MENTIONS, DYNAMIC_PERSON_KINDS } from "@shared/company/automations/tokens";
import { t, useTranslation } from "../../base/i18n";
import type { PickGroup } from "../../kit/menus/pick-menu";
import { TaskDetailPropRow } from "../../tasks/form/prop-row";
import type { AutomationBuilderOptions } from "../model/options";
import { mentionLabel, personRefKey, personRefLabel } from "../model/people";
import { ChipList, Choice, oneGroup } from "./choices";

const peopleGroup = ({ people }: AutomationBuilderOptions) => ({
  id: "people",
  label: t("People"),
  options: people.map((person) => ({ ...person, value: { kind: "user" as const, userId: person.value } })),
});

function personPickGroups(options: AutomationBuilderOptions, allowGroups: boolean): PickGroup<AutomationPersonRef>[] {
  const mentions = AUTOMATION_MENTIONS.map((value) => ({
    value,
    label: t(mentionLabel(value), { context: "person" }),
  }));
  const departments = options.departments.map(({ value: teamId, label }) => ({
    value: { kind: "department" as const, teamId },
    label,
  }));
  const ofMany = [
    { id: "roles", label: t("Roles"), options: mentions.filter(({ value }) => value.kind === "role") },
    { id: "departments", label: t("Departments"), options: departments },
  ];
  return [
    { id: "involved", label: t("People involved"), options: mentions.filter(({ value }) => value.kind !== "role") },
    ...(allowGroups ? ofMany : []),
    peopleGroup(options),
  ];
}

interface PeoplePickerProps {
  /** The menu's name for screen readers. */
  label: string;
  value: readonly AutomationPersonRef[];
  onChange: (people: AutomationPersonRef[]) => void;
  options: AutomationBuilderOptions;
  max: number;
  allowGroups: boolean;
}

export const AutomationPeoplePicker = ({ value, options, allowGroups, ...list }: PeoplePickerProps) => (
  <ChipList
    {...list}
    hidesWhenFull
    values={value}
    groups={() => personPickGroups(options, allowGroups)}
    keyOf={personRefKey}
    labelOf={(ref) => personRefLabel(ref, options.names)}
  />
);

type Assignee = AutomationAssigneeRef | undefined;

interface AssigneePickerProps {
  value: Assignee;
  onChange: (assignee: Assignee) => void;
  options: AutomationBuilderOptions;
  allowNone: boolean;
}

export function AutomationAssigneePicker({ value, onChange, options, allowNone }: AssigneePickerProps) {
  const { t } = useTranslation();
  const { names, people } = options;
  const rotation = value?.kind === "round_robin" ? value : undefined;
  const groups = (): PickGroup<Assignee>[] => [
    { id: "none", options: allowNone ? [{ value: undefined, label: t("Nobody") }] : [] },
    {
      id: "involved",
      label: t("People involved"),
      options: [
        ...DYNAMIC_PERSON_KINDS.filter((kind) => kind !== "assignee").map((kind) => ({
          value: { kind },
          label: t(mentionLabel({ kind }), { context: "person" }),
        })),
        {
          value: rotation ?? { kind: "round_robin", userIds: [] },
          label: t("Take turns"),
          hint: t("Rotate between people"),
        },
      ],
    },
    peopleGroup(options),
  ];
  return (
    <>
      <TaskDetailPropRow label={t("Assign to")}>
        <Choice
          label={t("Assign to")}
          text={value ? personRefLabel(value, names) : t("Nobody")}
          unset={!value}
          groups={groups}
          isChosen={(ref) => (ref && personRefKey(ref)) === (value && personRefKey(value))}
          onPick={onChange}
        />
      </TaskDetailPropRow>
      {rotation && (
        <TaskDetailPropRow label={t("Take turns")}>
          <ChipList
            label={t("Add person to the rotation")}
            values={rotation.userIds}
            max={AUTOMATION_LIMITS.rotation}
            groups={() => oneGroup(people)}
            labelOf={names.user}
            onChange={(userIds) => onChange({ ...rotation, userIds })}
          />
        </TaskDetailPropRow>
      )}
    </>
  );
}
