import type { AutomationActionKind } from "@shared/company/automations/actions";
import { automationVariablesForTrigger } from "@shared/company/automations/availability";
import type { AutomationTriggerKind } from "@shared/company/automations/triggers";
import { type ReactNode, useRef, useState } from "react";
import { flushSync } from "react-dom";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { FieldError } from "../../kit/fields/field-error";
import { AutomationConditionsEditor } from "../controls/conditions-editor";
import { AutomationTriggerPicker } from "../controls/trigger-picker";
import { AutomationActionFields } from "../fields/action-fields";
import { AutomationTriggerFields } from "../fields/trigger-fields";
import { AUTOMATION_ACTION_OPTIONS, AUTOMATION_TRIGGER_OPTIONS } from "../model/catalogue";
import { defaultAutomationTrigger } from "../model/defaults";
import { actionStepId, actionsStepNumber, type DraftStep } from "../model/draft";
import type { AutomationBuilderOptions } from "../model/options";
import type { BuilderController } from "./use-draft";

interface PanelProps {
  controller: BuilderController;
  options: AutomationBuilderOptions;
  readOnly: boolean;
}

export function AutomationStepPanel(props: PanelProps) {
  const { draft, selected } = props.controller;
  const step = draft.steps.find(({ key }) => actionStepId(key) === selected);
  return (
    <fieldset className="step-panel" disabled={props.readOnly}>
      {selected === "trigger" && <TriggerPanel {...props} />}
      {selected === "conditions" && <ConditionsPanel {...props} />}
      {step && <ActionPanel key={step.key} {...props} step={step} />}
    </fieldset>
  );
}

function PanelHead({ title, step, children }: { title: string; step: number; children?: ReactNode }) {
  const { t } = useTranslation();
  return (
    <div className="step-panel__head">
      <h2>{title}</h2>
      {children || <small>{t("Step {{step}}", { step })}</small>}
    </div>
  );
}

function TriggerPanel({ controller: { draft, issues, setTrigger }, options }: PanelProps) {
  const { t } = useTranslation();
  const { trigger } = draft;
  const [isChanging, setChanging] = useState(false);
  const buttonRef = useRef<HTMLButtonElement>(null);
  const shown = isChanging ? null : trigger;

  function pick(kind: AutomationTriggerKind) {
    flushSync(() => {
      setChanging(false);
      if (kind !== trigger?.kind) {
        setTrigger(defaultAutomationTrigger(kind));
      }
    });
    buttonRef.current?.focus();
  }

  return (
    <>
      <PanelHead
        step={1}
        title={shown ? t(AUTOMATION_TRIGGER_OPTIONS[shown.kind].label) : t("What should start this automation?")}
      >
        {trigger && (
          <Button ref={buttonRef} variant="ghost" size="sm" onClick={() => setChanging(!isChanging)}>
            {isChanging ? t("Cancel") : t("Change")}
          </Button>
        )}
      </PanelHead>
      {shown ? (
        <>
          <FieldError>{issues.get("trigger")}</FieldError>
          <AutomationTriggerFields<AutomationTriggerKind> trigger={shown} onChange={setTrigger} options={options} />
        </>
      ) : (
        <AutomationTriggerPicker current={trigger?.kind} onPick={pick} />
      )}
    </>
  );
}

function ConditionsPanel({ controller: { draft, issues, setConditions }, options }: PanelProps) {
  const { t } = useTranslation();
  return (
    <>
      <PanelHead step={2} title={t("Only if")} />
      <small>{t("The automation only runs when these match. Leave this empty to run every time.")}</small>
      <FieldError>{issues.get("conditions")}</FieldError>
      {draft.trigger ? (
        <AutomationConditionsEditor
          triggerKind={draft.trigger.kind}
          conditions={draft.conditions}
          options={options}
          onChange={setConditions}
        />
      ) : (
        <p className="muted">{t("Pick what starts the automation first.")}</p>
      )}
    </>
  );
}

function ActionPanel({ controller, options, step: { key, action } }: PanelProps & { step: DraftStep }) {
  const { t } = useTranslation();
  const { draft, issues, updateStep } = controller;
  return (
    <>
      <PanelHead step={actionsStepNumber(draft)} title={t(AUTOMATION_ACTION_OPTIONS[action.kind].label)} />
      <FieldError>{issues.get(actionStepId(key))}</FieldError>
      <AutomationActionFields<AutomationActionKind>
        action={action}
        options={options}
        variables={automationVariablesForTrigger(draft.trigger?.kind ?? "")}
        onChange={(next) => updateStep(key, next)}
      />
    </>
  );
}
