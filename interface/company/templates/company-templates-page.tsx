import { msg } from "@shared/i18n/msg";
import type { Template, TemplateKind } from "@shared/productivity/templates";
import { useState } from "react";
import { useNavigate } from "react-router";
import { useTranslation } from "../../base/i18n";
import { SKELETON_LOADING_OPTIONS } from "../../base/use-smooth-loading";
import { teamWorkHref } from "../../core/teams/links";
import { useResource } from "../../data/resource";
import { Button } from "../../kit/button";
import { ButtonLink } from "../../kit/button-link";
import { Chip } from "../../kit/chip";
import { RetainWhileClosing } from "../../kit/dialog/retain-while-closing";
import { FormAlert } from "../../kit/fields/form-alert";
import { PageHeader } from "../../kit/page/page-header";
import { PageShell } from "../../kit/page/page-shell";
import { RdIcon } from "../../kit/rd-icon";
import { RdGroupHeader, RdRow } from "../../kit/rows/rd-row";
import { AsyncContent } from "../../kit/states/async-content";
import { EmptyState } from "../../kit/states/empty-state";
import { COMPANY_TEMPLATES_ADMIN_HINT } from "../labels";
import { useOrgPermissions } from "../permissions";
import { CompanyListSkeleton } from "../skeletons";
import { useActiveCompany } from "../use-company";
import { PublishCompanyTemplateDialog } from "./publish-dialog";
import { companyTemplates } from "./store";
import "../load-alert.css";

const KIND_CHIPS: Readonly<Record<TemplateKind, string>> = {
  task: msg("Task"),
  routine: msg("Routine"),
  project: msg("Project"),
};

export function CompanyTemplatesPage() {
  const { t } = useTranslation();
  const { rootTeamId } = useActiveCompany();
  const { can, hasLoaded } = useOrgPermissions(rootTeamId);
  const {
    data: templates,
    isLoading,
    isUnavailable,
    error,
    failure,
  } = useResource(companyTemplates, { rootTeamId, list: "published" });
  const [dismissed, setDismissed] = useState<unknown>(null);
  const [isPublishing, setPublishing] = useState(false);
  const canManage = can("manageStandardTemplates");
  const adminHint = hasLoaded && !canManage ? t(COMPANY_TEMPLATES_ADMIN_HINT) : undefined;
  const href = teamWorkHref(rootTeamId, "templates");
  const hasAny = templates.length > 0;

  const publishButton = (label: string) => (
    <Button variant="primary" disabled={!canManage} title={adminHint} onClick={() => setPublishing(true)}>
      <RdIcon name="plus" size="sm" />
      <span>{label}</span>
    </Button>
  );
  const actions = hasAny && (
    <>
      {canManage && <ButtonLink to={href}>{t("Open company library")}</ButtonLink>}
      {publishButton(t("Publish template"))}
    </>
  );
  const emptyHint = t("Publish a template to the company library so every team starts projects the same way.");
  return (
    <PageShell
      tier="workspace"
      header={<PageHeader title={t("Templates")} meta={hasAny && templates.length} actions={actions} />}
    >
      <FormAlert
        variant="error"
        className="company-load-alert"
        message={failure !== dismissed && error}
        onDismiss={() => setDismissed(failure)}
      />
      <AsyncContent {...SKELETON_LOADING_OPTIONS} loading={isLoading} fallback={<CompanyListSkeleton rows={5} />}>
        <TemplateGroup label={t("Standard")} templates={templates.filter((one) => one.isStandard)} href={href} />
        <TemplateGroup label={t("Company")} templates={templates.filter((one) => !one.isStandard)} href={href} />
        {!hasAny && !isUnavailable && (
          <EmptyState
            icon="grid"
            title={t("No company templates yet")}
            hint={adminHint ? `${emptyHint} ${adminHint}` : emptyHint}
            action={publishButton(t("Publish a template"))}
          />
        )}
      </AsyncContent>
      <RetainWhileClosing live={isPublishing}>
        {isPublishing && (
          <PublishCompanyTemplateDialog open rootTeamId={rootTeamId} onClose={() => setPublishing(false)} />
        )}
      </RetainWhileClosing>
    </PageShell>
  );
}

function TemplateGroup({ label, templates, href }: { label: string; templates: readonly Template[]; href: string }) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  return (
    templates.length > 0 && (
      <section className="rd-group" aria-label={label}>
        <RdGroupHeader label={label} count={templates.length} />
        {templates.map(({ id, title, kind }) => (
          <RdRow
            key={id}
            leading={<RdIcon name="grid" size="sm" />}
            title={title}
            trailing={<Chip>{t(KIND_CHIPS[kind])}</Chip>}
            onOpen={() => void navigate(href)}
          />
        ))}
      </section>
    )
  );
}
