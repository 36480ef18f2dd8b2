import type { AutomationRun } from "@shared/company/automations/runs";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { RdIcon } from "../../kit/rd-icon";
import { AUTOMATION_ACTION_OPTIONS } from "../model/catalogue";
import { automationRunDetail, runErrorText, STEP_STATUSES } from "./run-status";
import "./runs.css";

export function AutomationRunSteps({ run }: { run: AutomationRun }) {
  const { t } = useTranslation();
  if (run.steps.length === 0) {
    return <p className="muted">{automationRunDetail(run) ?? t("No step details for this run.")}</p>;
  }
  return (
    <ol>
      {run.steps.map(({ index, kind, status, error }) => (
        <li key={index} className="run-row run-row--step">
          <i className="ui-dot" style={{ "--dot": STEP_STATUSES[status].dot }} />
          <RdIcon name={AUTOMATION_ACTION_OPTIONS[kind].icon} size="sm" />
          <span className="clip">{t(AUTOMATION_ACTION_OPTIONS[kind].label)}</span>
          <span className="run-row__end">{t(STEP_STATUSES[status].label)}</span>
          {error && <small className="is-error">{runErrorText(error)}</small>}
        </li>
      ))}
    </ol>
  );
}

export function AutomationTestResult({ run, onClear }: { run: AutomationRun; onClear: () => void }) {
  const { t } = useTranslation();
  const detail = run.steps.length > 0 && automationRunDetail(run);
  return (
    <section className="test-result" aria-label={t("Test result")}>
      <div className="run-head">
        <h3>{t("Test result")}</h3>
        <small>{run.subjectLabel}</small>
        <Button variant="ghost" size="sm" onClick={onClear}>
          {t("Clear")}
        </Button>
      </div>
      {detail && <p className="muted">{detail}</p>}
      <AutomationRunSteps run={run} />
      <small>{t("Nothing was changed. This shows what would happen.")}</small>
    </section>
  );
}
