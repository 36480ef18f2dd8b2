import { msg } from "@shared/i18n/msg";
import { useTranslation } from "../base/i18n";
import { LibraryRouteSkeleton } from "../kit/library/library-skeletons";
import { LibraryTableSkeleton } from "../kit/library/library-table";
import { SkeletonBlock, SkeletonRow, SkeletonText } from "../kit/states/skeleton";

/** Selection, item, kind, archived on, deleted in, menu. */
const LIBRARY_ARCHIVE_COLUMNS = "24px minmax(0, 1fr) 110px 130px 150px 32px";

/** In a narrow window, the style sheet gives the titles space from other columns. */
export const ARCHIVE_COLUMNS = `var(--archive-columns, ${LIBRARY_ARCHIVE_COLUMNS})`;

const ARCHIVE_TABLE_HEADERS = ["", msg("Item"), msg("Type"), msg("Archived"), msg("Deleted in"), ""];

/** The head that the table and its placeholder share. */
export function useArchiveTableHead() {
  const { t } = useTranslation();
  return { columns: ARCHIVE_COLUMNS, headers: ARCHIVE_TABLE_HEADERS.map((header) => header && t(header)) };
}

const DeletedInCellSkeleton = () => (
  <SkeletonRow>
    <SkeletonText width={52} />
    <SkeletonBlock width={64} height={26} radius={6} style={{ marginInlineStart: "auto" }} />
  </SkeletonRow>
);

const ARCHIVE_CELLS = ["select", "primary-icon", "text", "text", DeletedInCellSkeleton, "blank"] as const;

export const ArchiveListSkeleton = ({ rows = 5 }: { rows?: number }) => (
  <LibraryTableSkeleton {...useArchiveTableHead()} cells={ARCHIVE_CELLS} rows={rows} />
);

export function ArchivePageSkeleton() {
  const { t } = useTranslation();
  return (
    <LibraryRouteSkeleton label={t("Loading archive")}>
      <ArchiveListSkeleton />
    </LibraryRouteSkeleton>
  );
}
