import { type ReactNode, type RefObject, useLayoutEffect, useMemo, useRef, useState } from "react";
import { classNames } from "../class-names";
import { useRowWindow } from "./use-row-window";
import { WindowedItem } from "./windowed-item";
import "./windowed-grid.css";

/** Grids with up to this many cards draw all of them. */
const CARDS_AT_ONCE = 24;

interface WindowedGridProps<Item> {
  items: readonly Item[];
  /** Must be the same function on every render. */
  getId: (item: Item) => string;
  renderItem: (item: Item) => ReactNode;
  /** Sets the columns. */
  className: string;
}

/** Cards in as many columns as fit. If there are many, only the visible rows are drawn. */
export function WindowedGrid<Item>({ items, getId, renderItem, className }: WindowedGridProps<Item>) {
  const gridRef = useRef<HTMLUListElement>(null);
  const columns = useColumnCount(gridRef, className);
  const [focusedId, setFocusedId] = useState<string | null>(null);
  const ids = useMemo(() => items.filter((_, index) => index % columns === 0).map(getId), [items, getId, columns]);
  const focusedIndex = items.findIndex((item) => getId(item) === focusedId);
  const rows = useRowWindow(gridRef, {
    ids,
    kind: className,
    enabled: items.length > CARDS_AT_ONCE,
    keptIds: [ids[Math.floor(focusedIndex / columns)]],
  });
  const drawCard = (item: Item, index: number, gap: number) => (
    <WindowedItem
      key={getId(item)}
      index={index}
      count={items.length}
      row={index % columns === 0 ? index / columns : undefined}
      gap={gap}
      onFocus={() => setFocusedId(getId(item))}
    >
      {renderItem(item)}
    </WindowedItem>
  );
  return (
    <ul ref={gridRef} className={classNames("windowed-grid", className)}>
      {rows.flatMap(({ index: row, gap }) =>
        items
          .slice(row * columns, (row + 1) * columns)
          .map((item, column) => drawCard(item, row * columns + column, column === 0 ? gap : 0)),
      )}
    </ul>
  );
}

/** The last number of columns by class name, so that a grid that is opened again isn't drawn twice. */
const knownColumns = new Map<string, number>();

function useColumnCount(gridRef: Readonly<RefObject<HTMLElement | null>>, kind: string): number {
  const [count, setCount] = useState(() => knownColumns.get(kind) ?? 1);
  useLayoutEffect(() => {
    const grid = gridRef.current;
    if (!grid) {
      return;
    }
    const read = () => {
      const { length } = getComputedStyle(grid).gridTemplateColumns.split(" ");
      knownColumns.set(kind, length);
      setCount(length);
    };
    read();
    const resized = typeof ResizeObserver === "undefined" ? null : new ResizeObserver(read);
    resized?.observe(grid);
    return () => resized?.disconnect();
  }, [gridRef, kind]);
  return count;
}
