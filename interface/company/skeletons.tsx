import { english } from "@shared/i18n/msg";
import type { ComponentProps, ReactNode } from "react";
import { useTranslation } from "../base/i18n";
import { classNames } from "../kit/class-names";
import { PageHeader } from "../kit/page/page-header";
import { PageShell } from "../kit/page/page-shell";
import { RdColumnHead, RdGroupHeader } from "../kit/rows/rd-row";
import { GridRowSkeleton, SkeletonLine, skeletonTitleWidth } from "../kit/rows/row-skeletons";
import { MetricStripSkeleton } from "../kit/states/metric-card";
import {
  repeated,
  SkeletonBlock,
  SkeletonCircle,
  SkeletonRegion,
  SkeletonRow,
  SkeletonStack,
  SkeletonText,
} from "../kit/states/skeleton";
import "./skeletons.css";

/** The columns of the departments' table. */
const DEPARTMENT_COLUMNS = "minmax(0, 1fr) 70px 80px 120px";

const Chip = () => <SkeletonBlock width={22} height={22} radius={6} />;

interface CompanyRouteSkeletonProps {
  title: string;
  tier: ComponentProps<typeof PageShell>["tier"];
  label?: string;
  children: ReactNode;
}

const CompanyRouteSkeleton = ({
  title,
  tier,
  label = `Loading ${title.toLowerCase()}`,
  children,
}: CompanyRouteSkeletonProps) => (
  <PageShell tier={tier} header={<PageHeader title={title} />}>
    <SkeletonRegion label={label}>{children}</SkeletonRegion>
  </PageShell>
);

export const CompanyListSkeleton = ({ rows = 4, tall = false }: { rows?: number; tall?: boolean }) => (
  <div aria-hidden="true">
    {repeated(rows, (row) => (
      <div className={classNames("rd-row", "rd-row--placeholder", tall && "rd-row--tall")}>
        <Chip />
        <SkeletonLine width={row % 2 === 0 ? "55%" : "40%"} className="rd-row__title" />
        <SkeletonText width={64} />
      </div>
    ))}
  </div>
);

export const ReportPreviewSkeleton = () => (
  <div className="company-sections" aria-hidden="true">
    <SkeletonStack>
      <SkeletonBlock width="32%" height={20} />
      <SkeletonText width="48%" />
    </SkeletonStack>
    <MetricStripSkeleton />
    <SkeletonBlock width="100%" height={140} radius={10} />
    <CompanyListSkeleton rows={5} />
  </div>
);

export function CompanyHomePageSkeleton() {
  const { t } = useTranslation();
  return (
    <CompanyRouteSkeleton title={t("Company")} tier="workspace" label={t("Loading company")}>
      <CompanyHomeSkeleton />
    </CompanyRouteSkeleton>
  );
}

export const CompanyHomeSkeleton = () => (
  <div className="company-sections" aria-hidden="true">
    <MetricStripSkeleton />
    <div className="company-split">
      <DepartmentsSkeleton />
      <RailSkeleton />
    </div>
  </div>
);

const SectionHeadSkeleton = ({ width, trailing = false }: { width: number; trailing?: boolean }) => (
  <RdGroupHeader label={<SkeletonLine width={width} />} actions={trailing && <SkeletonLine width={48} />} />
);

function DepartmentsSkeleton() {
  const { t } = useTranslation();
  return (
    <div>
      <SectionHeadSkeleton width={96} trailing />
      <RdColumnHead
        columns={DEPARTMENT_COLUMNS}
        labels={[t("Department"), t("People"), t("Open", { context: "tasks" }), t("Projects")]}
      />
      {repeated(4, (row) => (
        <GridRowSkeleton columns={DEPARTMENT_COLUMNS}>
          <SkeletonRow>
            <Chip />
            <SkeletonText width={skeletonTitleWidth(row)} />
          </SkeletonRow>
          <SkeletonText width={18} />
          <SkeletonText width={18} />
          <SkeletonBlock width={64} height={20} radius={6} />
        </GridRowSkeleton>
      ))}
    </div>
  );
}

const RailSkeleton = () => (
  <div>
    <div className="rd-group">
      <SectionHeadSkeleton width={136} />
      {repeated(2, (row) => (
        <GridRowSkeleton columns="auto 1fr auto">
          <SkeletonCircle size={14} />
          <SkeletonText width={skeletonTitleWidth(row + 1)} />
          <SkeletonText width={72} />
        </GridRowSkeleton>
      ))}
    </div>
    <SectionHeadSkeleton width={64} />
    {repeated(3, (row) => (
      <GridRowSkeleton columns="auto 1fr" tall>
        <SkeletonCircle size={22} />
        <SkeletonStack>
          <SkeletonText width={row % 2 === 0 ? 180 : 220} />
          <SkeletonText width={56} />
        </SkeletonStack>
      </GridRowSkeleton>
    ))}
  </div>
);

export interface CompanyList {
  tier: CompanyRouteSkeletonProps["tier"];
  rows: number;
  tall?: boolean;
}

export const CompanyListPageSkeleton = ({ title, tier, ...list }: CompanyList & { title: string }) => (
  <CompanyRouteSkeleton title={title} tier={tier}>
    <CompanyListSkeleton {...list} />
  </CompanyRouteSkeleton>
);

export const CompanyReportsPageSkeleton = () => (
  <CompanyRouteSkeleton title={english("Reports")} tier="workspace">
    <ReportPreviewSkeleton />
  </CompanyRouteSkeleton>
);
