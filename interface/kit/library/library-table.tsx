import type { ReactNode } from "react";
import { classNames } from "../class-names";
import { RdColumnHead } from "../rows/rd-row";
import { SkeletonLine, skeletonTitleWidth } from "../rows/row-skeletons";
import { SkeletonBlock, SkeletonCircle } from "../states/skeleton";
import "./library-row.css";
import "./library-table.css";

interface LibraryCollectionTableProps {
  columns: string;
  /** One per column. May be empty. */
  headers: readonly ReactNode[];
  footer?: ReactNode;
  wide?: boolean;
  children: ReactNode;
  listClassName?: string;
}

export const LibraryCollectionTable = ({
  columns,
  headers,
  footer,
  wide = true,
  children,
  listClassName,
}: LibraryCollectionTableProps) => (
  <div className={classNames("library-table", wide && "library-table--wide")}>
    <div className={listClassName}>
      <RdColumnHead columns={columns} labels={headers} />
      {children}
    </div>
    {footer}
  </div>
);

interface PrimaryCellSkeletonProps {
  index: number;
  lead: "dot" | "icon";
  sub?: boolean;
}

/** Titles get the same lengths as in other skeletons. */
export const PrimaryCellSkeleton = ({ index, lead, sub = false }: PrimaryCellSkeletonProps) => (
  <span className="library-row__primary">
    {lead === "dot" ? <SkeletonCircle size={10} /> : <SkeletonBlock width={14} height={14} radius={4} />}
    <span className="rd-row__title">
      <SkeletonLine width={skeletonTitleWidth(index)} />
      {sub && <SkeletonLine width="40%" />}
    </span>
  </span>
);

const NAMED_CELLS = {
  "primary-dot": (index) => <PrimaryCellSkeleton index={index} lead="dot" />,
  "primary-icon": (index) => <PrimaryCellSkeleton index={index} lead="icon" />,
  "primary-icon-sub": (index) => <PrimaryCellSkeleton index={index} lead="icon" sub />,
  text: (index) => <SkeletonLine width={`${52 + (index % 3) * 14}%`} />,
  check: () => <SkeletonCircle size={16} />,
  switch: () => <SkeletonBlock width={28} height={16} radius={16} />,
  select: () => <SkeletonBlock width={14} height={14} radius={4} />,
  blank: () => <span />,
} satisfies Record<string, (index: number) => ReactNode>;

interface LibraryTableSkeletonProps extends Pick<LibraryCollectionTableProps, "columns" | "headers" | "listClassName"> {
  /** One per column. */
  cells: readonly (keyof typeof NAMED_CELLS | ((index: number) => ReactNode))[];
  rows?: number;
  rowClassName?: string;
}

/** The placeholder of a table, with the same columns. */
export const LibraryTableSkeleton = ({ cells, rows = 4, rowClassName, ...table }: LibraryTableSkeletonProps) => (
  <LibraryCollectionTable {...table}>
    {Array.from({ length: rows }, (_, index) => (
      <div
        // biome-ignore lint/suspicious/noArrayIndexKey: placeholders have no ids and never move
        key={index}
        className={classNames("rd-row", "rd-row--tall", "rd-row--grid", "rd-row--placeholder", rowClassName)}
        style={{ gridTemplateColumns: table.columns }}
        aria-hidden="true"
      >
        {cells.map((cell, column) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: as above
          <span key={column}>{(typeof cell === "string" ? NAMED_CELLS[cell] : cell)(index)}</span>
        ))}
      </div>
    ))}
  </LibraryCollectionTable>
);
