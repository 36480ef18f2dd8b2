import { projectHref } from "@shared/links/routes";
import { PROJECT_STATUS_LABELS, type Project, projectStatusSchema } from "@shared/productivity/projects";
import { useMemo, useState } from "react";
import { useNavigate } from "react-router";
import { useTranslation } from "../../base/i18n";
import { ProjectCreateDialog } from "../../core/projects/create/create-dialog";
import { projectTemplatesHref } from "../../core/projects/links";
import { GUEST_EMPTY_HINT } from "../../core/teams/labels";
import { isReadOnlyScope, scopeTeamId } from "../../core/teams/productivity-scope";
import { Button } from "../../kit/button";
import { ButtonLink } from "../../kit/button-link";
import { FormAlert } from "../../kit/fields/form-alert";
import { ListSearchField } from "../../kit/fields/list-search-field";
import { SegmentedControl } from "../../kit/fields/segmented-control";
import { useSpokenHits } from "../../kit/fields/use-spoken-hits";
import { useProductivityCreateFromUrl } from "../../kit/library/address-requests";
import { showPageHeaderCreateAction } from "../../kit/library/personal-page-shell";
import { PageHeader } from "../../kit/page/page-header";
import { PageShell } from "../../kit/page/page-shell";
import { RdIcon } from "../../kit/rd-icon";
import { EmptyState, IllustratedEmpty } from "../../kit/states/empty-state";
import { ListUnavailable } from "../../kit/states/error-state";
import { SkeletonRegion } from "../../kit/states/skeleton";
import { useToast } from "../../kit/toasts/toast-provider";
import { filterProjectsBySearch } from "../model";
import { useProjects } from "../provider";
import { ProjectsTableSkeleton } from "../table";
import { ProjectsListTable } from "./list-table";
import { useProjectListActions } from "./use-list-actions";
import { useProjectListTab } from "./use-list-tab";

/** Needs a `ProjectsProvider` and a task store with the same scope around it. */
export function ProjectsListScreen() {
  const { t } = useTranslation();
  const { toast } = useToast();
  const navigate = useNavigate();
  const { scope, projects, isLoading, isUnavailable, error, refresh } = useProjects();
  const { tab, setTab } = useProjectListTab();
  const [query, setQuery] = useState("");
  const [isCreating, setCreating] = useState(false);
  const isGuest = isReadOnlyScope(scope);
  const openCreate = () => setCreating(!isGuest);
  useProductivityCreateFromUrl(openCreate);
  const { host, deleteDialog } = useProjectListActions();
  const rows = useMemo(() => filterProjectsBySearch(projects, query), [projects, query]);

  useSpokenHits(query, rows.length);

  const tellCreated = (project: Project) =>
    toast.success(t("Project created"), {
      action: { label: t("Open"), onClick: () => void navigate(projectHref(project)) },
    });

  const header = (
    <PageHeader
      title={t("Projects")}
      meta={isLoading || isUnavailable ? null : rows.length}
      afterTitle={
        <SegmentedControl
          className="project-tabs"
          ariaLabel={t("Project status")}
          options={projectStatusSchema.options.map((value) => ({ value, label: t(PROJECT_STATUS_LABELS[value]) }))}
          value={tab}
          onChange={setTab}
        />
      }
      actions={
        <>
          <ListSearchField
            size="sm"
            aria-label={t("Search projects")}
            placeholder={t("Search projects")}
            value={query}
            onChange={setQuery}
          />
          {!isGuest && (tab !== "active" || showPageHeaderCreateAction(false, isLoading, projects.length)) && (
            <NewProjectButton onClick={openCreate} />
          )}
        </>
      }
    />
  );

  return (
    <PageShell tier="workspace" fullBleed bodyClassName="project-list" header={header}>
      <FormAlert variant="error" message={isUnavailable ? null : error} />
      {isUnavailable ? (
        <ListUnavailable title={t("Could not load projects")} message={error ?? undefined} onRetry={() => refresh()} />
      ) : rows.length > 0 ? (
        <ProjectsListTable rows={rows} host={host} />
      ) : isLoading ? (
        <SkeletonRegion label={t("Loading projects")}>
          <ProjectsTableSkeleton team={scope.kind === "team"} />
        </SkeletonRegion>
      ) : (
        <ProjectsEmpty onCreate={openCreate} />
      )}
      <ProjectCreateDialog open={isCreating} scope={scope} onCreated={tellCreated} onClose={() => setCreating(false)} />
      {deleteDialog}
    </PageShell>
  );
}

function NewProjectButton({ onClick }: { onClick: () => void }) {
  const { t } = useTranslation();
  return (
    <Button variant="primary" onClick={onClick}>
      <RdIcon name="plus" size="sm" />
      {t("New project")}
    </Button>
  );
}

function ProjectsEmpty({ onCreate }: { onCreate: () => void }) {
  const { t } = useTranslation();
  const { scope, listStatus } = useProjects();
  if (listStatus === "active" && isReadOnlyScope(scope)) {
    return <IllustratedEmpty icon="folder" title={t("No projects yet")} hint={t(GUEST_EMPTY_HINT)} />;
  }
  return listStatus === "active" ? (
    <IllustratedEmpty
      icon="folder"
      title={t("No projects yet")}
      hint={t("Group related tasks under a project to track progress, plan dates, and post updates.")}
      action={<NewProjectButton onClick={onCreate} />}
      secondaryAction={
        <ButtonLink to={projectTemplatesHref(scopeTeamId(scope))}>{t("Start from template")}</ButtonLink>
      }
    />
  ) : (
    <EmptyState title={listStatus === "completed" ? t("No completed projects") : t("No archived projects")} />
  );
}
