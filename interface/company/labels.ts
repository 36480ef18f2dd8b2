import type { ApprovalStatus, ApprovalSubjectKind } from "@shared/company/approvals";
import type { AutomationRun } from "@shared/company/automations/runs";
import type { OrgPolicy, OrgRole } from "@shared/company/organisation";
import { msg } from "@shared/i18n/msg";
import type { Template } from "@shared/productivity/templates";
import { t } from "../base/i18n";
import { companyHomePath } from "../core/company/links";
import type { RdIconName } from "../kit/rd-icon";

// These labels and hints are English. They are translated where they are shown.
type Labels<Value extends string> = Readonly<Record<Value, string>>;

export const ORG_ROLE_LABELS: Labels<OrgRole> = {
  org_admin: msg("Admin"),
  org_manager: msg("Manager"),
  org_member: msg("Member"),
  org_guest: msg("Guest"),
};

export const APPROVAL_STATUS_LABELS: Labels<ApprovalStatus> = {
  pending: msg("Pending"),
  approved: msg("Approved"),
  rejected: msg("Rejected"),
  cancelled: msg("Cancelled", { context: "request" }),
};

export const APPROVAL_SUBJECT_KIND_LABELS: Labels<ApprovalSubjectKind> = {
  task: msg("Task"),
  project: msg("Project"),
  template: msg("Template"),
};

export const APPROVAL_SUBJECT_ICONS: Readonly<Record<ApprovalSubjectKind, RdIconName>> = {
  task: "checkcircle",
  project: "folder",
  template: "grid",
};

export const AUTOMATION_RUN_STATUS_LABELS: Labels<AutomationRun["status"]> = {
  succeeded: msg("Succeeded"),
  failed: msg("Failed"),
  skipped: msg("Skipped"),
  waiting: msg("Waiting"),
};

/** By the template's own scope, not by the kind of item it creates. */
export const TEMPLATE_KIND_LABELS: Labels<Template["scope"]> = {
  personal: msg("Personal"),
  team: msg("Team"),
  company: msg("Company"),
};

export const ORG_POLICY_ACTOR_LABELS: Labels<OrgPolicy["whoCanCreateDepartments"]> = {
  org_admins: msg("Admins only"),
  managers_and_admins: msg("Managers and above"),
  everyone: msg("Everyone"),
};

export const AUTOMATIONS_ADMIN_HINT = msg("Only admins can create or change automations.");
export const COMPANY_INVITE_ADMIN_HINT = msg("Only admins can invite people to the company.");
export const COMPANY_TEMPLATES_ADMIN_HINT = msg("Only admins can publish company templates.");

export const formatOrgRoleLabel = (role: OrgRole): string => t(ORG_ROLE_LABELS[role]);

export const approvalSubjectKindLabel = (kind: ApprovalSubjectKind): string => t(APPROVAL_SUBJECT_KIND_LABELS[kind]);

/** The sections that contain further pages. */
const SECTION_LABELS = {
  automations: { label: msg("Automations"), back: msg("Back to automations") },
  approvals: { label: msg("Approvals"), back: msg("Back to approvals") },
  departments: { label: msg("Departments"), back: msg("Back to departments") },
};

type Section = keyof typeof SECTION_LABELS;

export const companySectionHref = (rootTeamId: string, section: Section): string =>
  `${companyHomePath(rootTeamId)}/${section}`;

/** The link back from a page to its section. Spread it on a `DetailHeader`. */
export function companySectionTrail(rootTeamId: string, section: Section) {
  const backTo = companySectionHref(rootTeamId, section);
  const { label, back } = SECTION_LABELS[section];
  return {
    backTo,
    backLabel: t(back),
    crumbs: [
      { to: companyHomePath(rootTeamId), label: t("Company") },
      { to: backTo, label: t(label) },
    ],
  };
}
