import { useTranslation } from "../../base/i18n";
import { LibraryRouteSkeleton } from "../../kit/library/library-skeletons";
import { LibraryTableSkeleton } from "../../kit/library/library-table";
import { LIBRARY_RECURRING_COLUMNS } from "./columns";
import "./table.css";

export const RECURRING_HEADERS = ["Task", "Schedule", "Next", "List", "Active", ""];
const RECURRING_CELLS = ["primary-icon", "text", "text", "text", "switch", "blank"] as const;

export const RecurringTasksTableSkeleton = ({ rows = 3 }: { rows?: number }) => (
  <LibraryTableSkeleton
    listClassName="recurring-table"
    columns={LIBRARY_RECURRING_COLUMNS}
    headers={RECURRING_HEADERS}
    cells={RECURRING_CELLS}
    rows={rows}
  />
);

export function RecurringTasksPageSkeleton({ rows = 3 }: { rows?: number }) {
  const { t } = useTranslation();
  return (
    <LibraryRouteSkeleton label={t("Loading recurring tasks")}>
      <RecurringTasksTableSkeleton rows={rows} />
    </LibraryRouteSkeleton>
  );
}
