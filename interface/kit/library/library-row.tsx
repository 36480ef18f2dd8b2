import { type MouseEvent, type ReactNode, use, useId } from "react";
import { Link } from "react-router";
import { classNames } from "../class-names";
import type { ContextMenuItem } from "../menus/context-menu-items";
import { useRowContextMenu } from "../menus/use-context-menu";
import { RdIcon, type RdIconName } from "../rd-icon";
import { RowButton } from "../rows/row-button";
import { RowTitleContext } from "../rows/row-title";
import "../chip.css";
import "./library-row.css";

interface LibraryGridRowProps {
  /** A grid template, shared by all rows of a table and its head. */
  columns: string;
  /** Available to the cells as `--library-row-color`. */
  color?: string;
  muted?: boolean;
  /** False for rows with a single line. */
  tall?: boolean;
  className?: string;
  onOpen?: () => void;
  onContextMenu?: (event: MouseEvent<HTMLElement>) => void;
  menuItems?: readonly ContextMenuItem[];
  /** Must begin with a `LibraryRowPrimaryCell`. */
  children: ReactNode;
}

export function LibraryGridRow({
  columns,
  color,
  muted = false,
  tall = true,
  className,
  onOpen,
  onContextMenu,
  menuItems,
  children,
}: LibraryGridRowProps) {
  const titleId = useId();
  const own = useRowContextMenu(menuItems);
  return (
    <>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: keyboard users have its button */}
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: as above */}
      <div
        className={classNames(
          "rd-row",
          tall && "rd-row--tall",
          "rd-row--grid",
          "library-row",
          muted && "library-row--muted",
          className,
        )}
        style={{ gridTemplateColumns: columns, "--library-row-color": color }}
        onClick={onOpen}
        onContextMenu={own.onContextMenu ?? onContextMenu}
      >
        {onOpen && <RowButton labelledBy={titleId} />}
        <RowTitleContext value={titleId}>{children}</RowTitleContext>
      </div>
      {menuItems && own.menu}
    </>
  );
}

interface LibraryRowPrimaryCellProps {
  title: ReactNode;
  /** Turns the title into a link. It replaces the current address, since the item opens on the same page. */
  href?: string | undefined;
  sub?: ReactNode;
  /** The colour of the dot that is shown without an icon. */
  color?: string;
  icon?: RdIconName;
  /** Shown instead of the icon, for example an avatar. */
  mark?: ReactNode;
  regularTitle?: boolean;
  dragHandle?: ReactNode;
}

export const LibraryRowPrimaryCell = ({
  title,
  href,
  sub,
  color,
  icon,
  mark,
  regularTitle = false,
  dragHandle,
}: LibraryRowPrimaryCellProps) => (
  <div className="library-row__primary">
    {dragHandle}
    {mark ??
      (icon ? (
        <RdIcon name={icon} size="sm" />
      ) : (
        <i className="ui-dot" style={{ "--dot": color }} aria-hidden="true" />
      ))}
    <span className="rd-row__title">
      <span id={use(RowTitleContext)} className={classNames(!regularTitle && "library-row__title")}>
        {href ? (
          <Link className="app-link" to={href} draggable={false} replace>
            {title}
          </Link>
        ) : (
          title
        )}
      </span>
      {sub && <small>{sub}</small>}
    </span>
  </div>
);
