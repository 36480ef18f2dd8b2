import type { AutomationRule } from "@shared/company/automations/rules";
import type { AutomationRun } from "@shared/company/automations/runs";
import { msg } from "@shared/i18n/msg";
import { companyAutomationsHref } from "@shared/links/routes";
import { useId, useState } from "react";
import { useParams, useSearchParams } from "react-router";
import { useTranslation } from "../../base/i18n";
import { useOrgPermissions } from "../../company/permissions";
import { CompanyListSkeleton } from "../../company/skeletons";
import { useActiveCompany } from "../../company/use-company";
import { type ResourceState, useResource } from "../../data/resource";
import { Button } from "../../kit/button";
import { SegmentedControl } from "../../kit/fields/segmented-control";
import { DetailHeader } from "../../kit/page/detail-header";
import { PageShell } from "../../kit/page/page-shell";
import { ErrorState } from "../../kit/states/error-state";
import { SkeletonRegion } from "../../kit/states/skeleton";
import { useToast } from "../../kit/toasts/toast-provider";
import { useWrite } from "../../kit/use-write";
import { AutomationBuilder } from "../builder/builder";
import { useAutomationDraft } from "../builder/use-draft";
import { useAutomationSave } from "../builder/use-save";
import { toggleRule } from "../data/rule-actions";
import { openRule, openRuns } from "../data/rules";
import { useAutomationBuilderOptions } from "../data/use-builder-options";
import { draftFromRule } from "../model/draft";
import { AutomationRecentRuns, AutomationRunsView } from "../runs/run-list";
import { automationHeader, automationViewFromParam, useNavigateWhileShown } from "./links";
import { DeleteRuleDialog, RuleSwitch, useRuleDeletion } from "./rule-controls";

export function CompanyAutomationDetailPage() {
  const { t } = useTranslation();
  const { rootTeamId } = useActiveCompany();
  const key = { rootTeamId, ruleId: useParams().ruleId ?? "", opening: useId() };
  const { data: rule, isLoading, error, refresh } = useResource(openRule, key);
  const runs = useResource(openRuns, key);
  const canManage = useOrgPermissions(rootTeamId).can("manageAutomations");
  if (rule) {
    return <AutomationRuleEditor key={rule.id} rule={rule} runs={runs} canManage={canManage} />;
  }
  return (
    <PageShell tier="full" header={<DetailHeader {...automationHeader(rootTeamId, t("Automation"))} />}>
      {isLoading ? (
        <SkeletonRegion label={t("Loading")}>
          <CompanyListSkeleton rows={3} tall />
        </SkeletonRegion>
      ) : (
        <ErrorState message={error || t("Couldn't load this automation.")} onRetry={refresh} />
      )}
    </PageShell>
  );
}

function useAutomationTestRun({ rootTeamId, id }: AutomationRule) {
  const { run } = useWrite();
  const [result, setResult] = useState<AutomationRun | null>(null);
  const [isTesting, setTesting] = useState(false);
  async function test() {
    setTesting(true);
    await run(() => window.automations.testRule(rootTeamId, id), {
      failed: msg("Could not test this automation."),
      onDone: setResult,
    });
    setTesting(false);
  }
  return { result, isTesting, onTest: () => void test(), onClear: () => setResult(null) };
}

interface RuleEditorProps {
  rule: AutomationRule;
  runs: ResourceState<readonly AutomationRun[]>;
  canManage: boolean;
}

function AutomationRuleEditor({ rule, runs, canManage }: RuleEditorProps) {
  const { t } = useTranslation();
  const { toast } = useToast();
  const { rootTeamId, id: ruleId } = rule;
  const navigate = useNavigateWhileShown();
  const [view, setView] = useState(automationViewFromParam(useSearchParams()[0].get("view")));
  const options = useAutomationBuilderOptions();
  const controller = useAutomationDraft(() => draftFromRule(rule), options.discord);
  const { draft, dirty } = controller;
  const saving = useAutomationSave({ rootTeamId, ruleId, controller, onRefused: () => setView("rule") });
  const test = useAutomationTestRun(rule);
  const deletion = useRuleDeletion(() => navigate(companyAutomationsHref(rootTeamId)));
  const [isSwitching, setSwitching] = useState(false);

  async function toggle() {
    setSwitching(true);
    await toggleRule(rule, toast);
    setSwitching(false);
  }

  const views = [
    { value: "rule", label: t("Rule") },
    { value: "runs", label: t("History"), count: runs.data.length },
  ] as const;
  const deleteItem = {
    id: "delete",
    label: t("Delete automation"),
    destructive: true,
    onSelect: () => deletion.ask(rule),
  };

  return (
    <>
      <DetailHeader
        {...automationHeader(rootTeamId, draft.name.trim() || rule.name)}
        backShortcut={!dirty}
        afterTitle={
          <SegmentedControl ariaLabel={t("Automation view")} options={views} value={view} onChange={setView} />
        }
        menu={{ label: t("Automation actions"), items: canManage ? [deleteItem] : [] }}
        actions={
          <>
            <span className="automation-state">
              <small>{rule.enabled ? t("On, running") : t("Off, paused")}</small>
              <RuleSwitch
                rule={rule}
                label={t("Automation on")}
                canManage={canManage}
                busy={isSwitching}
                onToggle={() => void toggle()}
              />
            </span>
            {canManage && (
              <Button variant="primary" disabled={!dirty} loading={saving.isSaving} onClick={saving.save}>
                {t("Save changes")}
              </Button>
            )}
          </>
        }
      />
      {view === "runs" ? (
        <AutomationRunsView runs={runs} />
      ) : (
        <AutomationBuilder
          controller={controller}
          options={options}
          readOnly={!canManage}
          banner={saving.banner}
          onDismissBanner={saving.dismissBanner}
          test={canManage ? { ...test, blockedReason: dirty ? t("Save your changes to test them.") : null } : undefined}
          sideFooter={<AutomationRecentRuns runs={runs} />}
        />
      )}
      <DeleteRuleDialog {...deletion.dialog} title={t("Delete automation?")} />
    </>
  );
}
