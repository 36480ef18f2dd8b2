import { automationConditionFieldsForTrigger } from "@shared/company/automations/availability";
import type {
  AutomationCondition,
  AutomationConditionField,
  AutomationConditionGroup,
} from "@shared/company/automations/conditions";
import type { AutomationTriggerKind } from "@shared/company/automations/triggers";
import { useRef } from "react";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { SegmentedControl } from "../../kit/fields/segmented-control";
import { IconButton } from "../../kit/icon-button";
import { PickMenu } from "../../kit/menus/pick-menu";
import { RdIcon } from "../../kit/rd-icon";
import {
  addCondition,
  addConditionGroup,
  type ConditionPath,
  defaultCondition,
  type Filters,
  listConditions,
  operatorsForField,
  removeCondition,
  setConditionMatch,
  updateCondition,
  withOperator,
} from "../model/conditions";
import { CONDITION_FIELDS, OPERATOR_LABELS } from "../model/filter-labels";
import type { AutomationBuilderOptions } from "../model/options";
import { Choice, oneGroup } from "./choices";
import { AutomationConditionValue } from "./condition-value";
import "./controls.css";

interface ConditionsEditorProps {
  triggerKind: AutomationTriggerKind;
  conditions: Filters;
  options: AutomationBuilderOptions;
  onChange: (conditions: Filters) => void;
}

export function AutomationConditionsEditor({ triggerKind, conditions, options, onChange }: ConditionsEditorProps) {
  const { t } = useTranslation();
  const addersRef = useRef<HTMLDivElement>(null);
  const fields = automationConditionFieldsForTrigger(triggerKind);
  const [firstField] = fields;
  if (!firstField) {
    return <p className="muted">{t("Scheduled automations run every time. There is nothing to check.")}</p>;
  }
  const fieldGroups = () =>
    oneGroup(fields.map((value) => ({ value, label: t(CONDITION_FIELDS[value].label, { context: "person" }) })));
  // Filters have no ids. The key contains their count, so that after a removal no row keeps the state of another one.
  const count = listConditions(conditions).length;

  const row = (group: AutomationConditionGroup, condition: AutomationCondition, path: ConditionPath) => (
    <ConditionRow
      key={`${count}:${path.item}:${path.child}`}
      condition={condition}
      fieldGroups={fieldGroups}
      options={options}
      onChange={(next) => onChange(updateCondition(group, path, next))}
      onRemove={() => {
        addersRef.current?.querySelector("button")?.focus({ preventScroll: true });
        onChange(removeCondition(group, path));
      }}
    />
  );

  return (
    <div className="automation-filters">
      {conditions && conditions.items.length > 1 && (
        <MatchSwitch
          label={t("Which filters must match")}
          value={conditions.match}
          onChange={(match) => onChange(setConditionMatch(conditions, match))}
        />
      )}
      {conditions?.items.map((one, item) =>
        one.kind === "condition" ? (
          row(conditions, one, { item })
        ) : (
          // biome-ignore lint/suspicious/noArrayIndexKey: groups have no ids, and this element has no state
          <fieldset key={item} className="automation-filters__group" aria-label={t("Either-or group")}>
            <MatchSwitch
              label={t("Which options must match")}
              value={one.match}
              onChange={(match) => onChange(setConditionMatch(conditions, match, item))}
            />
            {one.conditions.map((condition, child) => row(conditions, condition, { item, child }))}
            <Button variant="ghost" size="sm" onClick={() => onChange(addCondition(conditions, firstField, item))}>
              <RdIcon name="plus" size="sm" />
              {t("Add another option")}
            </Button>
          </fieldset>
        ),
      )}
      <div ref={addersRef} className="automation-chips">
        <PickMenu
          label={t("Add a filter")}
          className="ui-chip ui-chip--filter is-unset"
          groups={fieldGroups}
          onPick={(field) => onChange(addCondition(conditions, field))}
        >
          <RdIcon name="plus" size="sm" />
          {t("Add a filter")}
        </PickMenu>
        <Button variant="ghost" size="sm" onClick={() => onChange(addConditionGroup(conditions, firstField))}>
          <RdIcon name="layers" size="sm" />
          {t("Add an either-or group")}
        </Button>
      </div>
    </div>
  );
}

interface ConditionRowProps {
  condition: AutomationCondition;
  fieldGroups: () => ReturnType<typeof oneGroup<AutomationConditionField>>;
  options: AutomationBuilderOptions;
  onChange: (condition: AutomationCondition) => void;
  onRemove: () => void;
}

function ConditionRow({ condition, fieldGroups, options, onChange, onRemove }: ConditionRowProps) {
  const { t } = useTranslation();
  const { field, operator } = condition;
  return (
    <div className="automation-filter">
      <div className="automation-chips">
        <Choice
          chip
          label={t("What to check")}
          text={t(CONDITION_FIELDS[field].label, { context: "person" })}
          groups={fieldGroups}
          isChosen={(value) => value === field}
          onPick={(value) => onChange(defaultCondition(value))}
        />
        <Choice
          chip
          label={t("How to compare")}
          text={t(OPERATOR_LABELS[operator])}
          groups={() =>
            oneGroup(operatorsForField(field).map((value) => ({ value, label: t(OPERATOR_LABELS[value]) })))
          }
          isChosen={(value) => value === operator}
          onPick={(value) => onChange(withOperator(condition, value))}
        />
        <AutomationConditionValue
          condition={condition}
          options={options}
          onChange={(value) => onChange({ ...condition, value })}
        />
      </div>
      <IconButton icon="x" label={t("Remove filter")} onClick={onRemove} />
    </div>
  );
}

type Match = AutomationConditionGroup["match"];

function MatchSwitch({ label, value, onChange }: { label: string; value: Match; onChange: (match: Match) => void }) {
  const { t } = useTranslation();
  const options = [
    { value: "all", label: t("All of these") },
    { value: "any", label: t("Any of these") },
  ] as const;
  return (
    <div className="automation-chips">
      <SegmentedControl ariaLabel={label} options={options} value={value} onChange={onChange} />
      <small>{value === "all" ? t("must match") : t("is enough")}</small>
    </div>
  );
}
