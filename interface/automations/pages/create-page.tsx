import { companyAutomationsHref } from "@shared/links/routes";
import { useState } from "react";
import { useTranslation } from "../../base/i18n";
import { AUTOMATIONS_ADMIN_HINT } from "../../company/labels";
import { useOrgPermissions } from "../../company/permissions";
import { useActiveCompany } from "../../company/use-company";
import { Button } from "../../kit/button";
import { ButtonLink } from "../../kit/button-link";
import { DetailHeader } from "../../kit/page/detail-header";
import { PageShell } from "../../kit/page/page-shell";
import { EmptyState } from "../../kit/states/empty-state";
import { ErrorState } from "../../kit/states/error-state";
import { AutomationBuilder } from "../builder/builder";
import { useAutomationDraft } from "../builder/use-draft";
import { useAutomationSave } from "../builder/use-save";
import { useAutomationBuilderOptions } from "../data/use-builder-options";
import { type AutomationDraft, EMPTY_AUTOMATION_DRAFT } from "../model/draft";
import { automationDetailHref, automationHeader, useNavigateWhileShown } from "./links";
import { AutomationTemplateGallery } from "./recipe-gallery";

export function CompanyAutomationCreatePage() {
  const { t } = useTranslation();
  const { rootTeamId } = useActiveCompany();
  const listHref = companyAutomationsHref(rootTeamId);
  const navigate = useNavigateWhileShown();
  const permissions = useOrgPermissions(rootTeamId);
  const options = useAutomationBuilderOptions();
  const controller = useAutomationDraft(() => EMPTY_AUTOMATION_DRAFT, options.discord);
  const { draft, dirty } = controller;
  const [stage, setStage] = useState<"recipes" | "builder">("recipes");
  const { save, isSaving, banner, dismissBanner } = useAutomationSave({
    rootTeamId,
    controller,
    onSaved: ({ id }) => navigate(automationDetailHref(rootTeamId, id), { replace: true }),
  });

  if (permissions.hasLoaded && !permissions.can("manageAutomations")) {
    return (
      <PageShell
        tier="workspace"
        fullBleed
        header={<DetailHeader {...automationHeader(rootTeamId, t("New automation"))} />}
      >
        {permissions.error ? (
          <ErrorState message={permissions.error} onRetry={() => permissions.refresh({ force: true })} />
        ) : (
          <EmptyState
            icon="lock"
            title={t("You can't create automations here")}
            hint={`${t(AUTOMATIONS_ADMIN_HINT)} ${t("Ask one to set this up.")}`}
            action={<ButtonLink to={listHref}>{t("Back to automations")}</ButtonLink>}
          />
        )}
      </PageShell>
    );
  }

  function startDraft(next: AutomationDraft) {
    controller.start(next);
    dismissBanner();
    setStage("builder");
  }

  const actions =
    stage === "recipes" ? (
      <ButtonLink variant="ghost" to={listHref}>
        {t("Cancel")}
      </ButtonLink>
    ) : (
      <>
        <Button disabled={isSaving} onClick={() => setStage("recipes")}>
          {t("Browse recipes")}
        </Button>
        <Button variant="primary" disabled={!draft.trigger} loading={isSaving} onClick={save}>
          {t("Create automation")}
        </Button>
      </>
    );

  return (
    <>
      <DetailHeader
        {...automationHeader(rootTeamId, draft.name.trim() || t("New automation"))}
        backShortcut={!dirty}
        actions={actions}
      />
      {stage === "recipes" ? (
        <PageShell tier="workspace">
          <AutomationTemplateGallery names={options.names} onPick={startDraft} />
        </PageShell>
      ) : (
        <AutomationBuilder
          controller={controller}
          options={options}
          frozen={isSaving}
          banner={banner}
          onDismissBanner={dismissBanner}
        />
      )}
    </>
  );
}
