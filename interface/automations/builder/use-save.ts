import type { AutomationRule } from "@shared/company/automations/rules";
import { msg } from "@shared/i18n/msg";
import { useState } from "react";
import { t } from "../../base/i18n";
import { leavesDoubt } from "../../data/lost-answers";
import { createSubmitLock } from "../../kit/fields/submit-lock";
import { useWrite } from "../../kit/use-write";
import { saveRule } from "../data/rule-actions";
import { draftChanges, draftToUpdatePayload } from "../model/draft";
import { firstIssueStep, type Issues, resolveAutomationSaveError } from "../model/validation";
import type { BuilderController } from "./use-draft";

interface SaveOptions {
  rootTeamId: string;
  /** Without an id, a new rule is created. */
  ruleId?: string;
  controller: BuilderController;
  onSaved?: (rule: AutomationRule) => void;
  /** Called when the service has refused the rule. The banner shows the reason. */
  onRefused?: () => void;
}

export function useAutomationSave({ rootTeamId, ruleId, controller, onSaved, onRefused }: SaveOptions) {
  const { run } = useWrite();
  const [lock] = useState(createSubmitLock);
  const [isSaving, setSaving] = useState(false);
  const noSteps = controller.draft.steps.length === 0 ? t("Add at least one action under “Do this”.") : null;
  // A stored rule may have no steps. There is no card that could show this error.
  const [banner, setBanner] = useState(ruleId ? noSteps : null);

  function refuse(message: string, issues: Issues) {
    const step = firstIssueStep(issues);
    if (step) {
      controller.select(step);
    }
    setBanner(message);
    onRefused?.();
  }

  async function save() {
    const { draft, issues } = controller;
    if (noSteps) {
      return refuse(noSteps, issues);
    }
    const { trigger } = draft;
    if (!trigger || issues.size > 0) {
      return refuse(t("A few blanks still need filling. They’re marked in red."), issues);
    }
    if (!lock.tryAcquire()) {
      return;
    }
    const rule = ruleId
      ? { ruleId, patchOf: (stored: AutomationRule) => draftChanges(controller.maybeStored, draft, trigger, stored) }
      : draftToUpdatePayload(draft, trigger);
    setSaving(true);
    setBanner(null);
    await run(() => saveRule(rootTeamId, rule), {
      done: ruleId ? msg("Automation saved") : msg("Automation created"),
      failed: (failure) => resolveAutomationSaveError(failure, draft).message,
      showFailure(failure) {
        if (leavesDoubt(failure)) {
          controller.markDoubtful(draft);
        }
        const refusal = resolveAutomationSaveError(failure, draft);
        controller.setServerIssues(refusal.issues);
        refuse(refusal.message, refusal.issues);
        return true;
      },
      onDone(saved) {
        // Compare with what was sent, not with the answer, which contains defaults. Changes made in the meantime stay
        // unsaved.
        controller.markSaved(draft);
        onSaved?.(saved);
      },
    });
    lock.release();
    setSaving(false);
  }

  return { save: () => void save(), isSaving, banner, dismissBanner: () => setBanner(null) };
}
