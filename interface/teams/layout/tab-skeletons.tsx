import { msg } from "@shared/i18n/msg";
import { useTranslation } from "../../base/i18n";
import {
  TeamChannelsLayout,
  TeamMembersLayout,
  TeamOverviewLayout,
  TeamOverviewWidget,
  TeamRolesLayout,
} from "../../core/teams/layout/frames";
import { type Bare, Region } from "../../core/teams/layout/skeleton-region";
import { RdColumnHead } from "../../kit/rows/rd-row";
import { GridRowSkeleton, SkeletonLine, skeletonTitleWidth } from "../../kit/rows/row-skeletons";
import { MetricStripSkeleton } from "../../kit/states/metric-card";
import {
  repeated,
  SkeletonBlock,
  SkeletonCircle,
  SkeletonRow,
  SkeletonStack,
  SkeletonText,
} from "../../kit/states/skeleton";

const TwoLines = ({ first, second }: Record<"first" | "second", number | string>) => (
  <SkeletonStack>
    <SkeletonText width={first} />
    <SkeletonText width={second} />
  </SkeletonStack>
);

const RowActions = () => (
  <SkeletonRow>
    <SkeletonBlock width={52} height={32} radius={7} />
    <SkeletonBlock width={32} height={32} radius={7} />
  </SkeletonRow>
);

const CHANNEL_SECTIONS = [
  { title: "38%", rows: 3 },
  { title: "52%", rows: 1 },
  { title: "44%", rows: 2 },
];

export const TeamChannelsSkeleton = ({ bare }: Bare) => (
  <Region bare={bare} label={msg("Loading channels")}>
    <TeamChannelsLayout
      header={
        <SkeletonStack>
          <SkeletonBlock width={100} height={24} />
          <SkeletonText width="min(420px, 72%)" />
        </SkeletonStack>
      }
      sections={CHANNEL_SECTIONS.map(({ title, rows }) => (
        <div key={title}>
          <GridRowSkeleton columns="auto 1fr auto" tall>
            <SkeletonBlock width={40} height={40} radius={10} />
            <TwoLines first={title} second="72%" />
            <SkeletonBlock width={72} height={36} radius={7} />
          </GridRowSkeleton>
          {repeated(rows, (row) => (
            <GridRowSkeleton columns="auto 1fr repeat(4, auto)" tall>
              <SkeletonBlock width={20} height={20} />
              <TwoLines first={`${48 + 10 * (row % 3)}%`} second={`${62 + 12 * (row % 2)}%`} />
              <SkeletonBlock width={56} height={22} />
              <SkeletonText width={72} />
              <SkeletonText width={64} />
              <RowActions />
            </GridRowSkeleton>
          ))}
        </div>
      ))}
    />
  </Region>
);

const MEMBER_COLUMNS = "minmax(0, 1fr) 120px 120px 96px 32px";

export function TeamMembersSkeleton({ bare }: Bare) {
  const { t } = useTranslation();
  const table = (
    <div>
      <RdColumnHead
        columns={MEMBER_COLUMNS}
        labels={[t("Name", { context: "person" }), t("Role"), t("Joined"), t("Status"), ""]}
      />
      {repeated(5, (row) => (
        <GridRowSkeleton columns={MEMBER_COLUMNS} tall>
          <SkeletonRow>
            <SkeletonCircle size={32} />
            <TwoLines first={skeletonTitleWidth(row)} second={`${28 + 10 * (row % 2)}%`} />
          </SkeletonRow>
          <SkeletonBlock width={56} height={22} />
          <SkeletonText width={72} />
          <SkeletonText width={48} />
        </GridRowSkeleton>
      ))}
    </div>
  );
  return (
    <Region bare={bare} label={msg("Loading members")}>
      <TeamMembersLayout body={table} />
    </Region>
  );
}

export function TeamOverviewSkeleton({ bare }: Bare) {
  const { t } = useTranslation();
  return (
    <Region bare={bare} label={msg("Loading team overview")}>
      <div className="team-panel">
        <SkeletonRow>
          <SkeletonBlock width={48} height={48} radius={10} />
          <SkeletonStack>
            <SkeletonBlock width={200} height={32} />
            <SkeletonText width={220} />
          </SkeletonStack>
        </SkeletonRow>
        <MetricStripSkeleton variant="embedded" />
        <TeamOverviewLayout
          left={
            <TeamOverviewWidget title={t("Up next")} action={<SkeletonText width={80} />}>
              <TeamOverviewUpNextRowsSkeleton />
            </TeamOverviewWidget>
          }
          right={
            <TeamOverviewWidget title={t("Activity")}>
              <TeamOverviewActivityRowsSkeleton />
            </TeamOverviewWidget>
          }
        />
      </div>
    </Region>
  );
}

const TeamOverviewUpNextRowsSkeleton = ({ rows = 3 }: { rows?: number }) =>
  repeated(rows, (row) => (
    <GridRowSkeleton columns="auto 1fr auto auto">
      <SkeletonBlock width={18} height={18} />
      <SkeletonText width={skeletonTitleWidth(row)} />
      <SkeletonText width={48} />
      <SkeletonCircle size={24} />
    </GridRowSkeleton>
  ));

const TeamOverviewActivityRowsSkeleton = ({ rows = 4 }: { rows?: number }) =>
  repeated(rows, (row) => (
    <GridRowSkeleton columns="auto 1fr auto">
      <SkeletonCircle size={24} />
      <SkeletonText width={`${64 + 8 * (row % 3)}%`} />
      <SkeletonText width={48} />
    </GridRowSkeleton>
  ));

interface WidgetBodyProps {
  variant?: "block" | "up-next" | "activity";
  rows?: number;
  height?: number;
}

export function TeamOverviewWidgetBodySkeleton({ variant = "block", rows, height = 120 }: WidgetBodyProps) {
  if (variant === "block") {
    return <SkeletonBlock width="100%" height={height} radius={8} />;
  }
  return variant === "up-next" ? (
    <TeamOverviewUpNextRowsSkeleton rows={rows} />
  ) : (
    <TeamOverviewActivityRowsSkeleton rows={rows} />
  );
}

const ROLE_COLUMNS = "minmax(0, 3fr) minmax(0, 3fr) minmax(0, 2fr) 80px 94px";
const ROLE_HEADS = ["40%", "48%", "40%", "56%", "48%"];

const RolesTableSkeleton = () => (
  <div aria-hidden="true">
    <GridRowSkeleton columns={ROLE_COLUMNS}>
      {repeated(ROLE_HEADS.length, (column) => (
        <SkeletonLine width={ROLE_HEADS[column]} />
      ))}
    </GridRowSkeleton>
    {repeated(3, (row) => (
      <GridRowSkeleton columns={ROLE_COLUMNS} tall>
        <SkeletonRow>
          <SkeletonCircle size={40} />
          <SkeletonText width={`${38 + 10 * row}%`} />
        </SkeletonRow>
        <SkeletonText width={`${52 + 8 * row}%`} />
        <SkeletonText width={`${40 + 6 * row}%`} />
        <SkeletonBlock width={24} height={14} />
        <RowActions />
      </GridRowSkeleton>
    ))}
  </div>
);

export const TeamRolesSkeleton = ({ bare }: Bare) =>
  bare ? (
    <RolesTableSkeleton />
  ) : (
    <Region label={msg("Loading roles")}>
      <TeamRolesLayout
        header={
          <GridRowSkeleton columns="auto 1fr auto">
            <SkeletonBlock width={56} height={20} />
            <SkeletonBlock width={28} height={24} radius={12} />
            <SkeletonBlock width={108} height={36} radius={7} />
          </GridRowSkeleton>
        }
        body={<RolesTableSkeleton />}
      />
    </Region>
  );
