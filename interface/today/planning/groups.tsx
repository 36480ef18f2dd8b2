import { type ReactNode, useId, useState } from "react";
import { Button } from "../../kit/button";
import { classNames } from "../../kit/class-names";
import { RdIcon } from "../../kit/rd-icon";
import { useDay } from "../home/day/providers";

interface GroupProps {
  label: string;
  count: number | string;
  children: ReactNode;
}

interface RitualGroupProps extends GroupProps {
  danger?: boolean;
  moveAll?: { label: string; onClick: () => unknown };
}

export function RitualGroup({ label, count, danger = false, moveAll, children }: RitualGroupProps) {
  const { isWhole } = useDay();
  return (
    <section className="rd-group" aria-label={label}>
      <div className={classNames("rd-group__head", danger && "rd-group__head--danger")}>
        <span>{label}</span>
        {isWhole && <span className="count">{count}</span>}
        {moveAll && (
          <Button variant="ghost" size="sm" disabled={!isWhole} onClick={moveAll.onClick}>
            {moveAll.label}
          </Button>
        )}
      </div>
      {children}
    </section>
  );
}

/** A group that is closed at first. Renders nothing if it is empty. */
export function RitualFoldedGroup({ label, count, children }: GroupProps) {
  const { isWhole } = useDay();
  const [open, setOpen] = useState(false);
  const listId = useId();
  return (
    count !== 0 && (
      <section className="rd-group" aria-label={label}>
        <button
          type="button"
          className="rd-group__head"
          aria-expanded={open}
          aria-controls={listId}
          onClick={() => setOpen(!open)}
        >
          <RdIcon name={open ? "down" : "right"} size="sm" />
          <span>{label}</span>
          {isWhole && <span className="count">{count}</span>}
        </button>
        <div id={listId}>{open && children}</div>
      </section>
    )
  );
}
