import { type OrgPolicy, orgPolicyAudienceSchema, patchOrgPolicyRequestSchema } from "@shared/company/organisation";
import { msg } from "@shared/i18n/msg";
import { useTranslation } from "../../base/i18n";
import { SKELETON_LOADING_OPTIONS } from "../../base/use-smooth-loading";
import { formatPrivacyLabel } from "../../core/teams/labels";
import { FormAlert } from "../../kit/fields/form-alert";
import { SettingsSwitch } from "../../kit/fields/switch";
import { AppSelect } from "../../kit/menus/app-select";
import type { SelectOption } from "../../kit/menus/select-options";
import { SettingsRow, SettingsSetGroup, SettingsSetHeading } from "../../kit/settings-rows";
import { AsyncContent } from "../../kit/states/async-content";
import { EmptyState } from "../../kit/states/empty-state";
import { ORG_POLICY_ACTOR_LABELS } from "../labels";
import type { CompanySummary } from "../summary";
import { useActiveCompany } from "../use-company";
import { AdminSettingsSkeleton } from "./skeleton";
import { useSummaryChange } from "./use-summary-change";

type PolicyField = keyof typeof patchOrgPolicyRequestSchema.shape;

const ACTOR_ROWS = [
  { field: "whoCanCreateDepartments", title: msg("Create departments") },
  { field: "whoCanCreatePrivateSpaces", title: msg("Create private spaces") },
  { field: "whoCanCreateHiddenSpaces", title: msg("Create hidden spaces") },
  { field: "whoCanPublishStandardTemplates", title: msg("Publish standard templates") },
] as const;

const PRIVACIES = ["private", "public", "hidden"] as const;

export function AdminPermissionsPanel() {
  const { t } = useTranslation();
  const { rootTeamId, policy, isLoading, unread } = useActiveCompany();
  return (
    <AsyncContent
      {...SKELETON_LOADING_OPTIONS}
      loading={isLoading}
      fallback={<AdminSettingsSkeleton tab="permissions" />}
    >
      {policy ? (
        <OrgPolicyEditor rootTeamId={rootTeamId} policy={policy} />
      ) : (
        !unread.has("policy") && (
          <EmptyState
            compact
            align="start"
            title={t("No company policy yet")}
            hint={t("Policy settings show up once the company is set up.")}
          />
        )
      )}
    </AsyncContent>
  );
}

const withField = (summary: CompanySummary, field: PolicyField, value: unknown): CompanySummary => ({
  ...summary,
  policy: summary.policy && { ...summary.policy, [field]: value },
});

function OrgPolicyEditor({ rootTeamId, policy }: { rootTeamId: string; policy: OrgPolicy }) {
  const { t } = useTranslation();
  const { save, error, clearError } = useSummaryChange(rootTeamId);

  // Only use the saved field of each answer, because the answers for two fields may arrive in the wrong order.
  const saveField = (field: PolicyField, value: string | boolean) =>
    void save(
      {
        turn: `policy:${rootTeamId}:${field}`,
        show: (summary) => withField(summary, field, value),
        send: () => window.org.updatePolicy(rootTeamId, patchOrgPolicyRequestSchema.parse({ [field]: value })),
        commit: (summary, answer) => withField(summary, field, answer[field]),
      },
      t("Policy updated"),
    );

  const selectRow = (field: PolicyField, title: string, options: readonly SelectOption[]) => (
    <SettingsRow key={field} title={title}>
      <AppSelect
        aria-label={title}
        options={options}
        value={String(policy[field])}
        onChange={(value) => saveField(field, value)}
      />
    </SettingsRow>
  );
  const actors = orgPolicyAudienceSchema.options.map((value) => ({ value, label: t(ORG_POLICY_ACTOR_LABELS[value]) }));
  const privacies = PRIVACIES.map((value) => ({ value, label: formatPrivacyLabel(value) }));
  const templateTitle = t("New projects start from a standard template");
  return (
    <>
      <FormAlert variant="error" message={error} onDismiss={clearError} />
      <SettingsSetHeading>{t("Who can")}</SettingsSetHeading>
      <SettingsSetGroup>{ACTOR_ROWS.map(({ field, title }) => selectRow(field, t(title), actors))}</SettingsSetGroup>
      <SettingsSetHeading>{t("New work")}</SettingsSetHeading>
      <SettingsSetGroup>
        {selectRow("defaultNewTeamPrivacy", t("Default privacy for new teams"), privacies)}
        <SettingsRow title={templateTitle}>
          <SettingsSwitch
            ariaLabel={templateTitle}
            checked={policy.newProjectsRequireStandardTemplate}
            onToggle={() => saveField("newProjectsRequireStandardTemplate", !policy.newProjectsRequireStandardTemplate)}
          />
        </SettingsRow>
      </SettingsSetGroup>
    </>
  );
}
