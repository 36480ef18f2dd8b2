import { buildTeamHabitHref } from "@shared/links/personal-items";
import type { Habit } from "@shared/productivity/habits";
import { useMemo } from "react";
import { useTranslation } from "../../base/i18n";
import { classNames } from "../../kit/class-names";
import { useTodayKey } from "../../kit/dates/use-today-key";
import { LibraryCollectionTable } from "../../kit/library/library-table";
import type { ContextMenuItem } from "../../kit/menus/context-menu-items";
import { SortableGripList } from "../../kit/reorder/sortable-grip-list";
import { VIRTUALIZE_THRESHOLD } from "../../kit/rows/use-row-window";
import { getItemId, getItemTitle, sortEntitiesByPosition } from "../library/items";
import { LIBRARY_HABIT_COLUMNS } from "./columns";
import { HabitHistoryColumnHeader, HabitHistoryLegend } from "./history-strip";
import { useHabits } from "./provider";
import { HabitListItem } from "./row";
import { findHabitSummaryItem, HABIT_LIBRARY_SUMMARY_DAYS } from "./summary";

/** Both functions must be the same on every render. Otherwise all rows are drawn again. */
interface HabitsTableProps {
  menuItemsOf: (habit: Habit) => readonly ContextMenuItem[];
  /** Left out if the user can't edit habits. */
  onEdit: ((habit: Habit) => void) | undefined;
}

export function HabitsTable(rowActions: HabitsTableProps) {
  const { t } = useTranslation();
  const { teamScope, habits, summary, summaryDayCount, togglingHabitIds, toggleCheckIn, reorderHabits } = useHabits();
  const today = useTodayKey();
  const ordered = useMemo(() => sortEntitiesByPosition(habits), [habits]);
  const letters = <HabitHistoryColumnHeader todayKey={today} dayCount={summaryDayCount} />;
  return (
    <div className={classNames("habits", summaryDayCount > HABIT_LIBRARY_SUMMARY_DAYS && "habits--dense")}>
      <LibraryCollectionTable
        columns={LIBRARY_HABIT_COLUMNS}
        headers={[t("Habit"), t("Schedule"), letters, t("Streak"), t("Today"), ""]}
        footer={<HabitHistoryLegend />}
      >
        <SortableGripList
          items={ordered}
          getId={getItemId}
          getTitle={getItemTitle}
          windowed={ordered.length > VIRTUALIZE_THRESHOLD}
          canDrag={() => rowActions.onEdit !== undefined}
          onReorder={reorderHabits}
          renderItem={(habit, _index, dragHandle) => (
            <HabitListItem
              {...rowActions}
              habit={habit}
              summaryItem={findHabitSummaryItem(summary, habit.id)}
              from={summary?.from ?? ""}
              to={summary?.to ?? ""}
              today={today}
              historyDayCount={summaryDayCount}
              isToggling={togglingHabitIds.has(habit.id)}
              detailHref={teamScope && rowActions.onEdit ? buildTeamHabitHref(teamScope.teamId, habit.id) : undefined}
              dragHandle={dragHandle}
              onToggleCheckIn={toggleCheckIn}
            />
          )}
        />
      </LibraryCollectionTable>
    </div>
  );
}
