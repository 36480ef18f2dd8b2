import { Fragment, type ReactNode, useMemo, useRef, useState } from "react";
import { useRowWindow, VIRTUALIZE_THRESHOLD } from "./use-row-window";

interface WindowedListProps<Item> {
  items: readonly Item[];
  /** Has to keep its identity. */
  getId: (item: Item) => string;
  renderItem: (item: Item) => ReactNode;
  /** A row to draw even out of sight. */
  keptId?: string | null;
  label?: string;
  className?: string;
  /** Stands after the list, and is told between which indexes the drawn rows lie. */
  renderOverlay?: (first: number, last: number) => ReactNode;
}

/** Of a long list it draws only the rows in sight. They must have no margins. */
export function WindowedList<Item>(props: WindowedListProps<Item>) {
  const { items, getId, renderItem, keptId, label, className, renderOverlay } = props;
  const listRef = useRef<HTMLUListElement>(null);
  const [focusedId, setFocusedId] = useState<string | null>(null);
  const ids = useMemo(() => items.map(getId), [items, getId]);
  const enabled = items.length > VIRTUALIZE_THRESHOLD;
  const rows = useRowWindow(listRef, { ids, enabled, keptIds: [focusedId, keptId] });
  return (
    <>
      <ul ref={listRef} className={className} aria-label={label}>
        {rows.map(({ index, gap }) => {
          const item = items[index];
          return (
            item !== undefined && (
              <Fragment key={ids[index]}>
                {gap > 0 && <li style={{ height: gap, overflowAnchor: "none" }} aria-hidden="true" />}
                <li
                  data-index={index}
                  aria-posinset={index + 1}
                  aria-setsize={items.length}
                  onFocus={() => setFocusedId(getId(item))}
                >
                  {renderItem(item)}
                </li>
              </Fragment>
            )
          );
        })}
      </ul>
      {renderOverlay?.(rows[0]?.index ?? 0, rows.at(-1)?.index ?? -1)}
    </>
  );
}
