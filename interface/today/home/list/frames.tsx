import type { ComponentProps, ReactNode } from "react";
import { useTranslation } from "../../../base/i18n";
import { classNames } from "../../../kit/class-names";
import { KeyboardShortcutKeys } from "../../../kit/menus/shortcut-keys";
import { PageShell } from "../../../kit/page/page-shell";
import { RdIcon } from "../../../kit/rd-icon";
import "../../../kit/rows/rows.css";
import "../today.css";

/** The page around a list and its side column, which moves below in a narrow window. */
export const TodayFrame = ({ className, ...page }: Omit<ComponentProps<typeof PageShell>, "tier">) => (
  <PageShell {...page} tier="workspace" className={classNames("today-page", className)} />
);

interface TodayGroupProps {
  label: string;
  count?: number | undefined;
  danger?: boolean;
  children: ReactNode;
}

export const TodayGroup = ({ label, count, danger = false, children }: TodayGroupProps) => (
  <section className="rd-group" aria-label={label}>
    <div className={classNames("rd-group__head", danger && "rd-group__head--danger")}>
      <RdIcon name="down" size="sm" />
      <span>{label}</span>
      {count !== undefined && <span className="count">{count}</span>}
    </div>
    {children}
  </section>
);

/** Without `onAdd`, it is a placeholder. */
export function TodayAddRow({ onAdd }: { onAdd?: () => void }) {
  const { t } = useTranslation();
  return (
    <button type="button" className="rd-add" inert={!onAdd} onClick={onAdd}>
      <RdIcon name="plus" size="sm" />
      {t("Add task")}
      <KeyboardShortcutKeys keys={["C"]} />
    </button>
  );
}
