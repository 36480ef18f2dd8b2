import { type AutomationTriggerContext, automationTriggerContext } from "@shared/company/automations/availability";
import type { AutomationRun } from "@shared/company/automations/runs";
import { msg } from "@shared/i18n/msg";
import { useId } from "react";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import type { AutomationDraft } from "../model/draft";
import type { AutomationNames } from "../model/options";
import { AutomationTestResult } from "../runs/run-steps";
import { previewActionLine, previewEvent } from "../wording/preview";

export interface TestControls {
  blockedReason: string | null;
  isTesting: boolean;
  result: AutomationRun | null;
  onTest: () => void;
  onClear: () => void;
}

const TEST_LABELS: Readonly<Record<AutomationTriggerContext, string>> = {
  task: msg("Test with a recent task"),
  task_deleted: msg("Test with a recent task"),
  project: msg("Test with a recent project"),
  project_deleted: msg("Test with a recent project"),
  note: msg("Test with a recent note"),
  goal: msg("Test with a recent goal"),
  mention: msg("Test with a recent mention"),
  approval: msg("Test with a recent approval"),
  member: msg("Test with a recent member"),
  channel: msg("Test with a recent message"),
  github: msg("Test with a recent pull request"),
  schedule: msg("Test it now"),
};

interface PreviewProps {
  draft: AutomationDraft;
  names: AutomationNames;
  test: TestControls | undefined;
}

/** Shows what the rule would do, with sample data. */
export function AutomationPreview({ draft: { trigger, conditions, steps }, names, test }: PreviewProps) {
  const { t } = useTranslation();
  const titleId = useId();
  if (!trigger || steps.length === 0) {
    return null;
  }
  return (
    <section className="rule-preview" aria-labelledby={titleId}>
      <h2 id={titleId}>{t("Here's what will happen")}</h2>
      <p>
        <span className="muted">{t("For example: ")}</span>
        {previewEvent(trigger, names)}
      </p>
      <small>{conditions ? t("If it matches your filters, Tarnivex does this:") : t("Tarnivex then does this:")}</small>
      <ol>
        {steps.map(({ key, action }) => (
          <li key={key}>{previewActionLine(action, names)}</li>
        ))}
      </ol>
      <div className="rule-preview__test">
        {test ? (
          <>
            <Button size="sm" loading={test.isTesting} disabled={test.blockedReason !== null} onClick={test.onTest}>
              {t(TEST_LABELS[automationTriggerContext(trigger.kind) ?? "schedule"])}
            </Button>
            <small>{test.blockedReason ?? t("Nothing changes. You see what would happen.")}</small>
          </>
        ) : (
          <small>{t("After you create it, you can test it with a recent item.")}</small>
        )}
      </div>
      {test?.result && <AutomationTestResult run={test.result} onClear={test.onClear} />}
    </section>
  );
}
