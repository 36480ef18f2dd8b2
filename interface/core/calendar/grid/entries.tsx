import { Fragment, type ReactNode } from "react";
import { WindowedList } from "../../../kit/rows/windowed-list";
import { formatCalendarDayLabel, type GridMode } from "./days";
import { CalendarGridFrame, type CalendarPlace } from "./frame";
import "./entries.css";

const MAX_VISIBLE: Readonly<Record<GridMode, number>> = { month: 3, week: 12 };

/** What tasks and events have in common. */
interface Entry {
  id: string;
}

const idOf = ({ id }: Entry) => id;

interface CalendarGridProps<Item extends Entry> {
  mode: GridMode;
  anchor: Date;
  itemsOn: (dateKey: string) => readonly Item[];
  renderChip: (item: Item, dateKey: string) => ReactNode;
  /** The name of the button that opens a whole day. */
  nameDayButton: (dayLabel: string) => string;
  onOpenDay: (dateKey: string, anchorEl: HTMLElement) => void;
  placeOf?: (dateKey: string) => CalendarPlace;
  onAnchorChange: (day: Date) => void;
}

/** A month or a week that shows the first entries of each day. */
export function CalendarGrid<Item extends Entry>(props: CalendarGridProps<Item>) {
  const { mode, anchor, itemsOn, renderChip, nameDayButton, onOpenDay, placeOf, onAnchorChange } = props;
  const dayButton = (dateKey: string, className: string, text: ReactNode, name?: string) => (
    <button
      type="button"
      className={className}
      aria-label={name}
      aria-haspopup="dialog"
      onClick={({ currentTarget }) => onOpenDay(dateKey, currentTarget)}
    >
      {text}
    </button>
  );
  return (
    <CalendarGridFrame
      mode={mode}
      anchor={anchor}
      onAnchorChange={onAnchorChange}
      renderNumber={({ dateKey, day }) =>
        dayButton(dateKey, "cal-day", day, nameDayButton(formatCalendarDayLabel(dateKey)))
      }
      placeOf={({ dateKey }) => {
        const items = itemsOn(dateKey);
        const hidden = items.length - MAX_VISIBLE[mode];
        return {
          ...placeOf?.(dateKey),
          children: (
            <>
              {items.slice(0, MAX_VISIBLE[mode]).map((item) => (
                <Fragment key={item.id}>{renderChip(item, dateKey)}</Fragment>
              ))}
              {hidden > 0 && dayButton(dateKey, "cal-cell__more", `+${hidden} more`)}
            </>
          ),
        };
      }}
    />
  );
}

interface CalendarEntryListProps<Item extends Entry> {
  items: readonly Item[] | undefined;
  renderItem: (item: Item) => ReactNode;
  label?: string;
  /** An entry that is always drawn, because it is being dragged. */
  keptId?: string | null;
}

/** All entries of an hour or a day. There may be hundreds. */
export const CalendarEntryList = <Item extends Entry>({ items = [], ...list }: CalendarEntryListProps<Item>) =>
  items.length > 0 && <WindowedList {...list} items={items} getId={idOf} className="cal-entries" />;
