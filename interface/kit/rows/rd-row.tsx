import { type ReactNode, useId } from "react";
import { classNames } from "../class-names";
import { RdIcon, type RdIconName } from "../rd-icon";
import { RowButton, type RowButtonProps } from "./row-button";
import { RowTitleContext } from "./row-title";
import "./rows.css";

interface RdRowProps extends Pick<RowButtonProps, "opens"> {
  title: ReactNode;
  leading?: ReactNode;
  /** A second line. */
  sub?: ReactNode;
  meta?: ReactNode;
  trailing?: ReactNode;
  selected?: boolean;
  done?: boolean;
  tall?: boolean;
  /** A grid template, shared by all rows of a table and its head. */
  columns?: string;
  className?: string;
  onOpen?: () => void;
}

export function RdRow({
  title,
  leading,
  sub,
  meta,
  trailing,
  selected = false,
  done = false,
  tall = false,
  columns,
  className,
  opens,
  onOpen,
}: RdRowProps) {
  const titleId = useId();
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: keyboard users have its button
    // biome-ignore lint/a11y/useKeyWithClickEvents: as above
    <div
      className={classNames(
        "rd-row",
        tall && "rd-row--tall",
        selected && "rd-row--selected",
        done && "rd-row--done",
        columns && "rd-row--grid",
        className,
      )}
      style={{ gridTemplateColumns: columns }}
      onClick={onOpen}
    >
      {onOpen && <RowButton labelledBy={titleId} selected={selected} opens={opens} />}
      <RowTitleContext value={titleId}>
        {leading}
        <span className="rd-row__title">
          <span id={titleId}>{title}</span>
          {sub && <small>{sub}</small>}
        </span>
        {meta && <span className="rd-row__meta">{meta}</span>}
        {trailing}
      </RowTitleContext>
    </div>
  );
}

interface RdGroupHeaderProps {
  label: ReactNode;
  count?: number;
  icon?: RdIconName;
  actions?: ReactNode;
}

export const RdGroupHeader = ({ label, count, icon, actions }: RdGroupHeaderProps) => (
  <div className="rd-group__head">
    {icon && <RdIcon name={icon} size="sm" />}
    <span>{label}</span>
    {count !== undefined && <span className="count">{count}</span>}
    {actions && <div className="rd-group__actions">{actions}</div>}
  </div>
);

interface RdColumnHeadProps {
  columns: string;
  labels: readonly ReactNode[];
}

/** Only visual: for screen readers the rows are not a table. */
export const RdColumnHead = ({ columns, labels }: RdColumnHeadProps) => (
  <div className="rd-column-head" style={{ gridTemplateColumns: columns }}>
    {labels.map((label, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: columns never move
      <span key={index}>{label}</span>
    ))}
  </div>
);
