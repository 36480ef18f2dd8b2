import { useTranslation } from "../../base/i18n";
import { PageHeader } from "../../kit/page/page-header";
import { PageShell } from "../../kit/page/page-shell";
import { RdColumnHead } from "../../kit/rows/rd-row";
import { GridRowSkeleton, SkeletonLine, skeletonTitleWidth } from "../../kit/rows/row-skeletons";
import { repeated, SkeletonBlock, SkeletonRegion, SkeletonRow, SkeletonStack } from "../../kit/states/skeleton";
import "./hub.css";

/** Defined in the style sheet, because a narrow page has fewer columns. */
export const TEAMS_DIRECTORY_COLUMNS = "var(--teams-directory-columns)";
export const TEAMS_DIRECTORY_LABELS = ["Team", "Members", "Your role", "Visibility", "Last activity", ""];

/** Team, members, "Join". */
export const DISCOVER_COLUMNS = "minmax(0, 1fr) auto auto";

const VALUE_WIDTHS = [20, 56, 64, 72];

const DirectoryRows = () => (
  <div className="teams-directory" aria-hidden="true">
    <RdColumnHead columns={TEAMS_DIRECTORY_COLUMNS} labels={TEAMS_DIRECTORY_LABELS} />
    {repeated(5, (index) => (
      <GridRowSkeleton columns={TEAMS_DIRECTORY_COLUMNS} tall>
        <SkeletonRow>
          <SkeletonBlock width={32} height={32} />
          <SkeletonLine width={skeletonTitleWidth(index)} />
        </SkeletonRow>
        {VALUE_WIDTHS.map((width) => (
          <SkeletonLine key={width} width={width} />
        ))}
        <span />
      </GridRowSkeleton>
    ))}
  </div>
);

const DiscoverRows = () =>
  repeated(6, (index) => (
    <GridRowSkeleton columns={DISCOVER_COLUMNS} tall>
      <SkeletonRow>
        <SkeletonBlock width={32} height={32} />
        <SkeletonStack>
          <SkeletonLine width={skeletonTitleWidth(index)} />
          <SkeletonLine width="60%" />
        </SkeletonStack>
      </SkeletonRow>
      <SkeletonLine width={72} />
      <SkeletonBlock width={48} height={26} />
    </GridRowSkeleton>
  ));

interface TeamsListSkeletonProps {
  variant?: "mine" | "discover";
  /** Only renders the rows, without the page. */
  bare?: boolean;
}

export function TeamsListSkeleton({ variant = "mine", bare = false }: TeamsListSkeletonProps) {
  const { t } = useTranslation();
  const rows = variant === "mine" ? <DirectoryRows /> : <DiscoverRows />;
  return bare ? (
    rows
  ) : (
    <PageShell tier="workspace" header={<PageHeader title={t("Teams")} />}>
      <SkeletonRegion label={variant === "mine" ? t("Loading teams") : t("Loading public teams")}>
        {rows}
      </SkeletonRegion>
    </PageShell>
  );
}
