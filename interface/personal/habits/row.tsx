import { counted } from "@shared/common/counted";
import { english } from "@shared/i18n/msg";
import type { Habit, HabitSummaryItem } from "@shared/productivity/habits";
import { memo, type ReactNode } from "react";
import { useTranslation } from "../../base/i18n";
import { classNames } from "../../kit/class-names";
import { LibraryGridRow, LibraryRowPrimaryCell } from "../../kit/library/library-row";
import type { ContextMenuItem } from "../../kit/menus/context-menu-items";
import { RowMenu } from "../../kit/menus/row-menu";
import { RdIcon } from "../../kit/rd-icon";
import { SquareCheck } from "../../kit/rows/square-check";
import { LIBRARY_HABIT_COLUMNS } from "./columns";
import { buildHabitHistoryCells } from "./history";
import { HabitHistoryStrip } from "./history-strip";
import { formatHabitScheduleLabel } from "./schedule-label";
import { type DayRange, isHabitCheckedInOnDate } from "./summary";
import "./table.css";
import "./row.css";

/**
 * The summary is passed in parts, so that a check-in only redraws its own row. `from` and `to` are the first and last
 * loaded day.
 */
interface HabitListItemProps extends DayRange {
  habit: Habit;
  summaryItem: HabitSummaryItem | undefined;
  today: string;
  historyDayCount: number;
  isToggling: boolean;
  /** If set, the title is a link and the row itself can't be clicked. */
  detailHref?: string;
  dragHandle: ReactNode;
  menuItemsOf: (habit: Habit) => readonly ContextMenuItem[];
  onToggleCheckIn: (habitId: string) => unknown;
  onEdit: ((habit: Habit) => void) | undefined;
}

export const HabitListItem = memo(function HabitListItem(props: HabitListItemProps) {
  const { habit, summaryItem, from, to, today, detailHref, onEdit } = props;
  const { t } = useTranslation();
  const { title, color } = habit;
  const summary = { from, to, habits: summaryItem ? [summaryItem] : [] };
  const done = isHabitCheckedInOnDate(summary, habit.id, today);
  const menuItems = props.menuItemsOf(habit);
  return (
    <LibraryGridRow
      className="habit-row"
      columns={LIBRARY_HABIT_COLUMNS}
      color={color}
      menuItems={menuItems}
      onOpen={detailHref || !onEdit ? undefined : () => onEdit(habit)}
    >
      <LibraryRowPrimaryCell color={color} dragHandle={props.dragHandle} title={title} href={detailHref} />
      <span className="habit-row__schedule clip">{formatHabitScheduleLabel(habit)}</span>
      <HabitHistoryStrip cells={buildHabitHistoryCells(habit, summary, today, props.historyDayCount)} />
      <HabitStreakCell streak={summaryItem?.currentStreak ?? 0} />
      <SquareCheck
        label={done ? t("Undo today's check-in for {{title}}", { title }) : t("Check in {{title}} today", { title })}
        done={done}
        busy={props.isToggling}
        onToggle={() => props.onToggleCheckIn(habit.id)}
      />
      <RowMenu items={menuItems} />
    </LibraryGridRow>
  );
});

const isHabitStreakHot = (streak: number) => streak >= 3;

const HabitStreakCell = ({ streak }: { streak: number }) => (
  <span
    className={classNames("habit-streak", isHabitStreakHot(streak) && "habit-streak--hot")}
    role="img"
    aria-label={english(`Current streak: ${counted(streak, "day")}`)}
  >
    {isHabitStreakHot(streak) && <RdIcon name="flame" size="sm" />}
    {streak}
  </span>
);
