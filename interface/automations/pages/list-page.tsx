import { MINUTE_MS } from "@shared/common/durations";
import type { AutomationRule } from "@shared/company/automations/rules";
import { companyAutomationsHref } from "@shared/links/routes";
import { memo } from "react";
import { Navigate, useNavigate, useSearchParams } from "react-router";
import { useTranslation } from "../../base/i18n";
import { useTick } from "../../base/use-tick";
import { AUTOMATIONS_ADMIN_HINT } from "../../company/labels";
import { useOrgPermissions } from "../../company/permissions";
import { CompanyListSkeleton } from "../../company/skeletons";
import { useActiveCompany } from "../../company/use-company";
import { useResource } from "../../data/resource";
import { Button } from "../../kit/button";
import { ButtonLink } from "../../kit/button-link";
import { formatRelativeTime } from "../../kit/dates/format";
import { FormAlert } from "../../kit/fields/form-alert";
import { LibraryGridRow, LibraryRowPrimaryCell } from "../../kit/library/library-row";
import { LibraryCollectionTable } from "../../kit/library/library-table";
import type { ContextMenuItem } from "../../kit/menus/context-menu-items";
import { RowMenu } from "../../kit/menus/row-menu";
import { PageHeader } from "../../kit/page/page-header";
import { PageShell } from "../../kit/page/page-shell";
import { RdIcon } from "../../kit/rd-icon";
import { WindowedList } from "../../kit/rows/windowed-list";
import { AsyncContent } from "../../kit/states/async-content";
import { EmptyState } from "../../kit/states/empty-state";
import { useToast } from "../../kit/toasts/toast-provider";
import { toggleRule } from "../data/rule-actions";
import { automationsCache } from "../data/rules";
import { useAutomationBuilderOptions } from "../data/use-builder-options";
import type { AutomationNames } from "../model/options";
import { RunDot, runErrorText, runStatusLabel } from "../runs/run-status";
import { savedRuleSentence } from "../wording/sentence";
import { automationDetailHref } from "./links";
import { DeleteRuleDialog, RuleSwitch, useRuleDeletion } from "./rule-controls";

const AUTOMATION_LIST_COLUMNS = "minmax(0, min(240px, 30%)) minmax(0, 1fr) 110px 44px 32px";

/** Notifications of failed runs link here with `?rule=`. They are redirected to the run history of that rule. */
export function CompanyAutomationsPage() {
  const { rootTeamId } = useActiveCompany();
  const ruleId = useSearchParams()[0].get("rule");
  return ruleId ? (
    <Navigate replace to={automationDetailHref(rootTeamId, ruleId, "runs")} />
  ) : (
    <AutomationsBody rootTeamId={rootTeamId} />
  );
}

const idOf = ({ id }: AutomationRule) => id;

function AutomationsBody({ rootTeamId }: { rootTeamId: string }) {
  const { t } = useTranslation();
  const canManage = useOrgPermissions(rootTeamId).can("manageAutomations");
  const { data: rules, isLoading, isUnavailable, error, busy, refresh } = useResource(automationsCache, rootTeamId);
  const { names } = useAutomationBuilderOptions();
  const deletion = useRuleDeletion();
  const hasRules = rules.length > 0;
  const newAction = <NewAutomationAction rootTeamId={rootTeamId} canManage={canManage} />;
  const hint = t(
    "Let Tarnivex handle routine work, like reminding people before a due date or telling the team when a task is done.",
  );

  return (
    <PageShell
      tier="workspace"
      fullBleed={!hasRules}
      header={<PageHeader title={t("Automations")} meta={hasRules && rules.length} actions={hasRules && newAction} />}
    >
      <FormAlert variant="error" message={error} onDismiss={() => void refresh({ force: true })} />
      <AsyncContent loading={isLoading} fallback={<CompanyListSkeleton />}>
        {hasRules ? (
          <LibraryCollectionTable
            columns={AUTOMATION_LIST_COLUMNS}
            headers={[t("Automation"), t("What it does"), t("Last run"), t("On"), ""]}
          >
            <WindowedList
              items={rules}
              getId={idOf}
              label={t("Automations")}
              renderItem={(rule) => (
                <AutomationListRow
                  rule={rule}
                  names={names}
                  canManage={canManage}
                  busy={busy.has(rule.id)}
                  onDelete={deletion.ask}
                />
              )}
            />
          </LibraryCollectionTable>
        ) : (
          !isUnavailable && (
            <EmptyState
              icon="zap"
              title={t("No automations yet")}
              hint={canManage ? hint : `${hint} ${t(AUTOMATIONS_ADMIN_HINT)}`}
              action={canManage && newAction}
            />
          )
        )}
      </AsyncContent>
      <DeleteRuleDialog {...deletion.dialog} title={t("Delete {{name}}?", { name: deletion.subject?.name })} />
    </PageShell>
  );
}

function NewAutomationAction({ rootTeamId, canManage }: { rootTeamId: string; canManage: boolean }) {
  const { t } = useTranslation();
  const content = (
    <>
      <RdIcon name="plus" size="sm" />
      {t("New automation")}
    </>
  );
  return canManage ? (
    <ButtonLink variant="primary" to={`${companyAutomationsHref(rootTeamId)}/new`}>
      {content}
    </ButtonLink>
  ) : (
    <Button variant="primary" disabled title={t(AUTOMATIONS_ADMIN_HINT)}>
      {content}
    </Button>
  );
}

interface ListRowProps {
  rule: AutomationRule;
  names: AutomationNames;
  canManage: boolean;
  busy: boolean;
  onDelete: (rule: AutomationRule) => void;
}

/** Memoised, so that switching a rule only redraws its own row. Its props have to stay the same objects. */
const AutomationListRow = memo(function AutomationListRow({ rule, names, canManage, busy, onDelete }: ListRowProps) {
  const { t } = useTranslation();
  const { toast } = useToast();
  const navigate = useNavigate();
  const { name } = rule;
  const sentence = savedRuleSentence(rule, names);
  const open = () => void navigate(automationDetailHref(rule.rootTeamId, rule.id));
  const toggle = () => void toggleRule(rule, toast);
  const forManagers: ContextMenuItem[] = [
    { id: "toggle", label: rule.enabled ? t("Turn off") : t("Turn on"), disabled: busy, onSelect: toggle },
    { id: "delete", label: t("Delete automation"), destructive: true, onSelect: () => onDelete(rule) },
  ];
  const items = [{ id: "open", label: t("Open automation"), onSelect: open }, ...(canManage ? forManagers : [])];
  return (
    <LibraryGridRow columns={AUTOMATION_LIST_COLUMNS} tall={false} onOpen={open} menuItems={items}>
      <LibraryRowPrimaryCell icon="zap" title={name} />
      <span className="clip muted" title={sentence}>
        {sentence}
      </span>
      <LastRunCell lastRun={rule.lastRun} />
      <RuleSwitch rule={rule} label={t("{{name}} on", { name })} canManage={canManage} busy={busy} onToggle={toggle} />
      <RowMenu namesRow label={t("More actions for {{name}}", { name })} items={items} />
    </LibraryGridRow>
  );
});

function LastRunCell({ lastRun }: { lastRun: AutomationRule["lastRun"] }) {
  useTick(MINUTE_MS, Boolean(lastRun));
  return lastRun ? (
    <span
      className="automation-last-run"
      title={lastRun.error ? runErrorText(lastRun.error) : runStatusLabel(lastRun.status)}
    >
      <RunDot status={lastRun.status} />
      <time dateTime={lastRun.startedAt}>{formatRelativeTime(lastRun.startedAt)}</time>
    </span>
  ) : (
    <span />
  );
}
