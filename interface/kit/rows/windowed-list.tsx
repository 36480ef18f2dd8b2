import { type ReactNode, useMemo, useRef, useState } from "react";
import { longestRun } from "./row-window";
import { useRowWindow, VIRTUALIZE_THRESHOLD } from "./use-row-window";
import { WindowedItem } from "./windowed-item";

interface WindowedListProps<Item> {
  items: readonly Item[];
  /** Must be the same function on every render. */
  getId: (item: Item) => string;
  renderItem: (item: Item) => ReactNode;
  /** A row that is drawn even if it isn't visible. */
  keptId?: string | null;
  /** How many rows to draw before the list is measured, if its top is known to be visible. */
  initialRows?: number;
  label?: string;
  className?: string;
  /** Rendered after the list, with the indices of the first and last row around those in sight. */
  renderOverlay?: (first: number, last: number) => ReactNode;
}

/** A list that only draws the visible rows if it is long. They must not have margins. */
export function WindowedList<Item>(props: WindowedListProps<Item>) {
  const { items, getId, renderItem, keptId, initialRows, label, className, renderOverlay } = props;
  const listRef = useRef<HTMLUListElement>(null);
  const [focusedId, setFocusedId] = useState<string | null>(null);
  const ids = useMemo(() => items.map(getId), [items, getId]);
  const enabled = items.length > VIRTUALIZE_THRESHOLD;
  const rows = useRowWindow(listRef, { ids, kind: className, enabled, initialRows, keptIds: [focusedId, keptId] });
  return (
    <>
      <ul ref={listRef} className={className} aria-label={label}>
        {rows.map(({ index, gap }) => {
          const item = items[index];
          return (
            item !== undefined && (
              <WindowedItem
                key={ids[index]}
                index={index}
                count={items.length}
                row={index}
                gap={gap}
                onFocus={() => setFocusedId(getId(item))}
              >
                {renderItem(item)}
              </WindowedItem>
            )
          );
        })}
      </ul>
      {renderOverlay?.(...longestRun(rows))}
    </>
  );
}
