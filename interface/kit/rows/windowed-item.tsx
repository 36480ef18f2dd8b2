import type { ReactNode } from "react";

interface WindowedItemProps {
  index: number;
  count: number;
  /** What `useRowWindow` measures it as: the number of its row, if it is the first one there. */
  row: number | undefined;
  /** The height of the rows above that aren't drawn. */
  gap: number;
  onFocus: () => void;
  children: ReactNode;
}

/** An item of a list that only draws its visible rows. Screen readers learn its place among all of them. */
export const WindowedItem = ({ index, count, row, gap, onFocus, children }: WindowedItemProps) => (
  <>
    {gap > 0 && <li className="windowed-gap" style={{ height: gap, overflowAnchor: "none" }} aria-hidden="true" />}
    <li data-index={row} aria-posinset={index + 1} aria-setsize={count} onFocus={onFocus}>
      {children}
    </li>
  </>
);
