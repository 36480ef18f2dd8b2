import { msg } from "@shared/i18n/msg";
import { useTranslation } from "../base/i18n";
import { LibraryRouteSkeleton } from "../kit/library/library-skeletons";
import { RdColumnHead } from "../kit/rows/rd-row";
import { GridRowSkeleton, SkeletonLine, skeletonTitleWidth } from "../kit/rows/row-skeletons";
import { repeated, SkeletonBlock, SkeletonRow, SkeletonStack } from "../kit/states/skeleton";

const HEALTH = msg("Health");
/** Texts can be shortened with "…", but a chip would be cut off. */
const HEALTH_MIN_WIDTH = "5.25rem";
const META_CELLS = 3;

/** The columns between the name, which takes the remaining space, and the menu. */
const COLUMNS = {
  personal: [
    { label: HEALTH, width: "6.875rem" },
    { label: msg("Tasks"), width: "5.625rem" },
    { label: msg("Next due"), width: "6.25rem" },
    { label: msg("Progress"), width: "10.625rem" },
  ],
  team: [
    { label: msg("Owner"), width: "7.5rem" },
    { label: msg("Access"), width: "7.5rem" },
    { label: HEALTH, width: "6.25rem" },
    { label: msg("Progress"), width: "9.375rem" },
  ],
};

const columnsOf = (team: boolean, showHealth: boolean) =>
  COLUMNS[team ? "team" : "personal"].filter(({ label }) => showHealth || label !== HEALTH);

/** The grid template of the table's head and rows. */
export const projectTableColumns = (team: boolean, showHealth = true): string =>
  [
    "minmax(30%, 1fr)",
    ...columnsOf(team, showHealth).map(
      ({ label, width }) => `minmax(${label === HEALTH ? HEALTH_MIN_WIDTH : 0}, ${width})`,
    ),
    "var(--space-9)",
  ].join(" ");

export const shouldShowProjectHealth = (
  rows: readonly { health?: string | null | undefined }[],
  tab: string,
): boolean => tab !== "active" || rows.some(({ health }) => health);

export function ProjectListHead({ team, showHealth = true }: { team: boolean; showHealth?: boolean }) {
  const { t } = useTranslation();
  const labels = [t("Project"), ...columnsOf(team, showHealth).map(({ label }) => t(label)), ""];
  return <RdColumnHead columns={projectTableColumns(team, showHealth)} labels={labels} />;
}

export const ProjectRowSkeleton = ({ index, team }: { index: number; team: boolean }) => (
  <GridRowSkeleton columns={projectTableColumns(team)} tall>
    <SkeletonRow>
      <SkeletonBlock width={14} height={14} />
      <SkeletonStack>
        <SkeletonLine width={skeletonTitleWidth(index)} />
        <SkeletonLine width="38%" />
      </SkeletonStack>
    </SkeletonRow>
    {repeated(META_CELLS, (cell) => (
      <SkeletonLine width={`${56 + 12 * ((index + cell) % 3)}%`} />
    ))}
    <SkeletonRow>
      <SkeletonBlock width="68%" height={4} />
      <SkeletonLine width={28} />
    </SkeletonRow>
  </GridRowSkeleton>
);

export const ProjectsTableSkeleton = ({ rows = 4, team = false }: { rows?: number; team?: boolean }) => (
  <div aria-hidden="true">
    <ProjectListHead team={team} />
    {repeated(rows, (index) => (
      <ProjectRowSkeleton index={index} team={team} />
    ))}
  </div>
);

export function ProjectsPageSkeleton({ rows = 4 }: { rows?: number }) {
  const { t } = useTranslation();
  return (
    <LibraryRouteSkeleton label={t("Loading projects")}>
      <ProjectsTableSkeleton rows={rows} />
    </LibraryRouteSkeleton>
  );
}
