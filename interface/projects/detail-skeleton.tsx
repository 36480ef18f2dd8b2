import { msg } from "@shared/i18n/msg";
import { type ProjectView, projectListHref } from "@shared/links/routes";
import { Link, useSearchParams } from "react-router";
import { useTranslation } from "../base/i18n";
import { PageHeader } from "../kit/page/page-header";
import { PageShell } from "../kit/page/page-shell";
import { RdGroupHeader } from "../kit/rows/rd-row";
import { RdGroupSkeleton, RdListSkeleton, SkeletonLine } from "../kit/rows/row-skeletons";
import { MetricStripSkeleton } from "../kit/states/metric-card";
import { SkeletonBlock, SkeletonRegion, SkeletonRow, SkeletonText } from "../kit/states/skeleton";
import { resolveProjectView } from "./views";
import "./detail-skeleton.css";

const propsWith = (...place: string[]) => [
  msg("Status"),
  msg("Health"),
  msg("Progress"),
  msg("Dates"),
  ...place,
  msg("Color"),
  msg("Created"),
];
export const PERSONAL_PROPS = propsWith(msg("Workspace"));
export const TEAM_PROPS = propsWith(msg("Team"), msg("Owner"));

export function ProjectDetailRouteSkeleton() {
  const [query] = useSearchParams();
  return <ProjectDetailSkeleton view={resolveProjectView(query.get("view"), true)} />;
}

export function ProjectDetailSkeleton({ view = "overview", teamId }: { view?: ProjectView; teamId?: string }) {
  const { t } = useTranslation();
  const crumbs = (
    <span className="crumbs">
      <Link to={projectListHref(teamId)}>{t("Projects")}</Link>
      <i aria-hidden="true">/</i>
      <SkeletonText width={120} />
    </span>
  );
  return (
    <PageShell tier="full" header={<PageHeader title={crumbs} />}>
      <SkeletonRegion label={t("Loading project")} className="skeleton-region">
        {view === "overview" ? (
          <OverviewSkeleton labels={teamId ? TEAM_PROPS : PERSONAL_PROPS} />
        ) : (
          <ProjectTasksSkeleton />
        )}
      </SkeletonRegion>
    </PageShell>
  );
}

export const ProjectTasksSkeleton = () => (
  <div className="project-tasks-skeleton">
    <RdGroupSkeleton rows={3} labelWidth={64} lead="check" meta />
    <RdGroupSkeleton rows={4} labelWidth={88} lead="check" meta />
  </div>
);

function OverviewSkeleton({ labels }: { labels: readonly string[] }) {
  const { t } = useTranslation();
  return (
    <div className="project-split">
      <div className="project-split__main">
        <SkeletonRow>
          <SkeletonBlock width={32} height={32} radius={7} />
          <SkeletonBlock width="48%" height={24} />
        </SkeletonRow>
        <SkeletonLine width="64%" className="project-split__description" />
        <ProjectOverviewTasksSkeleton />
      </div>
      <div className="project-split__props">
        {labels.map((label, row) => (
          <div key={label}>
            {t(label)}
            <SkeletonText width={48 + 20 * (row % 3)} />
          </div>
        ))}
      </div>
    </div>
  );
}

export function ProjectOverviewTasksSkeleton() {
  const { t } = useTranslation();
  return (
    <>
      <MetricStripSkeleton />
      <SkeletonRow>
        <SkeletonBlock height={4} style={{ flex: 1 }} />
        <SkeletonText width={112} />
      </SkeletonRow>
      <div aria-hidden="true">
        <RdGroupHeader label={t("Next up")} actions={<SkeletonText width={64} />} />
        <RdListSkeleton rows={3} lead="check" meta>
          <div className="rd-row rd-row--placeholder">
            <SkeletonBlock width={16} height={16} />
            <SkeletonText width={56} />
          </div>
        </RdListSkeleton>
      </div>
    </>
  );
}
