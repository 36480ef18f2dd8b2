import { english } from "@shared/i18n/msg";
import type { ProjectStatusReport } from "@shared/productivity/project-status-reports";
import { useId } from "react";
import { useTranslation } from "../../base/i18n";
import { ProjectHealthLabel } from "../../core/projects/health";
import { Button } from "../../kit/button";
import { Chip } from "../../kit/chip";
import type { ContextMenuItem } from "../../kit/menus/context-menu-items";
import { RowMenu } from "../../kit/menus/row-menu";
import { RowTitleContext } from "../../kit/rows/row-title";
import { formatReportDay, periodLabel, reportDate, reportIsPublished } from "./model";

interface ProjectUpdateCardProps {
  report: ProjectStatusReport;
  author: string;
  canEdit: boolean;
  canDelete: boolean;
  isBusy: boolean;
  onEdit: () => void;
  onPublish: () => void;
  onDelete: () => void;
}

export const ProjectUpdateCard = (props: ProjectUpdateCardProps) =>
  reportIsPublished(props.report) ? <PublishedCard {...props} /> : <DraftCard {...props} />;

function DraftCard({ report, canEdit, isBusy, onEdit, onPublish }: ProjectUpdateCardProps) {
  const { t } = useTranslation();
  return (
    <article className="project-update">
      <header>
        <Chip>{t("Draft")}</Chip>
        <ProjectHealthLabel health={report.health} />
        {canEdit && (
          <span className="project-update__end">
            <Button variant="ghost" size="sm" disabled={isBusy} onClick={onEdit}>
              {t("Edit")}
            </Button>
            <Button size="sm" disabled={isBusy} onClick={onPublish}>
              {t("Publish")}
            </Button>
          </span>
        )}
      </header>
      <p className="written">{report.summary.split("\n", 1)[0]}</p>
    </article>
  );
}

function PublishedCard({ report, author, canEdit, canDelete, isBusy, onEdit, onDelete }: ProjectUpdateCardProps) {
  const { t } = useTranslation();
  const { publishedAt, updatedAt, metricsSnapshot: counts } = report;
  const titleId = useId();
  const isEdited = publishedAt !== null && updatedAt > publishedAt;
  const items: ContextMenuItem[] = [
    ...(canEdit ? [{ id: "edit", label: t("Edit"), onSelect: onEdit }] : []),
    ...(canDelete ? [{ id: "delete", label: t("Delete"), destructive: true, onSelect: onDelete }] : []),
  ];
  return (
    <article className="project-update">
      <header>
        <ProjectHealthLabel health={report.health} />
        <span id={titleId}>{periodLabel(report)}</span>
        <span className="project-update__end">
          <span className="clip">
            {`${author} · ${formatReportDay(reportDate(report))}`}
            {isEdited && ` · ${t("Edited")}`}
          </span>
          {items.length > 0 && (
            <RowTitleContext value={titleId}>
              <RowMenu label={t("Update actions")} items={items} disabled={isBusy} />
            </RowTitleContext>
          )}
        </span>
      </header>
      <ReportBody report={report} />
      {counts && (
        <footer>
          {english(
            `${counts.openCount} open · ${counts.completedCount} done · ${counts.overdueCount} overdue at publish`,
          )}
        </footer>
      )}
    </article>
  );
}

function ReportBody({ report }: { report: ProjectStatusReport }) {
  const { t } = useTranslation();
  const sections = [
    { label: t("Summary"), text: report.summary },
    { label: t("Accomplishments"), text: report.accomplishments },
    { label: t("Blockers"), text: report.blockers },
    { label: t("Next steps"), text: report.nextSteps },
  ].filter(({ text }) => text);
  return sections.length === 1 ? (
    <p className="written">{sections[0]?.text}</p>
  ) : (
    <div className="project-update__sections">
      {sections.map(({ label, text }) => (
        <div key={label}>
          <h2>{label}</h2>
          <p className="written">{text}</p>
        </div>
      ))}
    </div>
  );
}
