import type { Project } from "@shared/productivity/projects";
import { useCallback, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { useLatest } from "../../base/use-latest";
import { SKELETON_LOADING_OPTIONS } from "../../base/use-smooth-loading";
import { RetainWhileClosing } from "../../kit/dialog/retain-while-closing";
import { FormAlert } from "../../kit/fields/form-alert";
import { PageHeader } from "../../kit/page/page-header";
import { PageShell } from "../../kit/page/page-shell";
import { AsyncContent } from "../../kit/states/async-content";
import { EmptyState } from "../../kit/states/empty-state";
import { ReportPreviewSkeleton } from "../skeletons";
import { useActiveCompany } from "../use-company";
import { useCompanyWork } from "../work/use-company-work";
import { ReportBarActions } from "./bar-actions";
import { ReportBuilderBar } from "./builder-bar";
import { ProjectHealthDetailDialog } from "./health-dialog";
import { ReportPreview } from "./preview";
import { useCompanyReportGenerator } from "./use-report-generator";
import "./reports-page.css";

export function CompanyReportsPage() {
  const { t } = useTranslation();
  const work = useCompanyWork(useActiveCompany().rootTeamId);
  const generator = useCompanyReportGenerator(work);
  const { report, generating, generate } = generator;
  const [selected, setSelected] = useState<Project | null>(null);
  const projects = useLatest(work.work.projects);
  const openProject = useCallback(
    (id: string) => setSelected(projects.current.find((project) => project.id === id) ?? null),
    [projects],
  );

  const actions = <ReportBarActions recent={generator.recent} report={generating ? null : report} onRerun={generate} />;
  return (
    <PageShell
      tier="workspace"
      containerClassName="reports"
      header={<PageHeader title={t("Reports")} actions={actions} />}
    >
      {/* If the work can't be loaded, creating the report fails too. Show only one error. */}
      <FormAlert
        variant="error"
        message={work.error ?? generator.error}
        onDismiss={() => {
          generator.clearError();
          if (work.error) {
            void work.refresh({ force: true });
          }
        }}
      />
      <ReportBuilderBar
        config={generator.config}
        scopeSources={generator.scopeSources}
        scopeName={generator.scopeName}
        generating={generating}
        onChange={generator.setConfig}
        onGenerate={() => void generate(generator.config)}
      />
      <AsyncContent
        {...SKELETON_LOADING_OPTIONS}
        loading={generator.isFirstPending}
        fallback={<ReportPreviewSkeleton />}
      >
        {report ? (
          <ReportPreview
            report={report}
            onOpenRow={report.config.type === "project_health" ? openProject : undefined}
          />
        ) : (
          <EmptyState
            icon="chart"
            title={t("No report yet")}
            hint={t("Pick a report, who it covers, and a date range, then generate it.")}
          />
        )}
      </AsyncContent>
      <RetainWhileClosing live={selected !== null}>
        {selected && (
          <ProjectHealthDetailDialog
            key={selected.id}
            open
            project={selected}
            onClose={() => setSelected(null)}
            onProjectUpdated={(updated) => {
              setSelected((shown) => (shown?.id === updated.id ? updated : shown));
              void work.refresh({ force: true });
            }}
          />
        )}
      </RetainWhileClosing>
    </PageShell>
  );
}
