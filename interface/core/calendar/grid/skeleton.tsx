import { repeated, SkeletonBlock, SkeletonText } from "../../../kit/states/skeleton";
import type { CalendarMode } from "../address";
import { agendaHours } from "./days";
import { CalendarAgendaFrame, CalendarGridFrame } from "./frame";

const CELL_CHIPS = {
  month: [0, 1, 0, 2, 0, 0, 1, 0, 3, 0, 1, 0, 0, 2],
  week: [1, 3, 2, 0, 4, 1, 0],
};
const DAY_SLOT_CHIPS: Readonly<Record<number, number>> = { 9: 1, 11: 2, 14: 1, 17: 1 };
const CHIP_WIDTHS = ["88%", "64%", "76%", "52%"];

const withChips = (seed: number, count = 0) => ({
  children: repeated(count, (index) => (
    <SkeletonBlock className="cal-skeleton-chip" width={CHIP_WIDTHS[(seed + index) % CHIP_WIDTHS.length]} />
  )),
});

export const TasksCalendarSkeleton = ({ mode, anchor }: { mode: CalendarMode; anchor: Date }) => (
  <div className="cal-skeleton" aria-hidden="true">
    {mode === "day" ? (
      <CalendarAgendaFrame
        allDay={{ children: <SkeletonText width="32%" /> }}
        hours={agendaHours()}
        placeOf={(hour) => withChips(hour, DAY_SLOT_CHIPS[hour])}
      />
    ) : (
      <CalendarGridFrame
        mode={mode}
        anchor={anchor}
        renderNumber={({ day }) => <span className="cal-day">{day}</span>}
        placeOf={(_, index) => withChips(index, CELL_CHIPS[mode][index % CELL_CHIPS[mode].length])}
      />
    )}
  </div>
);
