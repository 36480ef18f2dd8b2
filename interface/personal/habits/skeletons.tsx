import { useTranslation } from "../../base/i18n";
import { LibraryRouteSkeleton } from "../../kit/library/library-skeletons";
import { LibraryTableSkeleton } from "../../kit/library/library-table";
import { LIBRARY_HABIT_COLUMNS } from "./columns";
import { HABIT_LIBRARY_SUMMARY_DAYS } from "./summary";
import "./table.css";

const HABIT_HEADERS = ["Habit", "Schedule", "", "Streak", "Today", ""];

const emptyStrip = () => (
  <span className="habit-strip">
    {Array.from({ length: HABIT_LIBRARY_SUMMARY_DAYS }, (_, day) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: placeholders have no ids and never move
      <i key={day} className="habit-cell habit-cell--placeholder" />
    ))}
  </span>
);

export const HabitsTableSkeleton = ({ rows = 4 }: { rows?: number }) => (
  <div className="habits">
    <LibraryTableSkeleton
      columns={LIBRARY_HABIT_COLUMNS}
      headers={HABIT_HEADERS}
      cells={["primary-dot", "text", emptyStrip, "text", "check", "blank"]}
      rows={rows}
      rowClassName="habit-row"
    />
  </div>
);

export function HabitsPageSkeleton() {
  const { t } = useTranslation();
  return (
    <LibraryRouteSkeleton label={t("Loading habits")}>
      <HabitsTableSkeleton />
    </LibraryRouteSkeleton>
  );
}
