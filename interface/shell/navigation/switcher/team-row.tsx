import type { KeyboardEvent, MouseEventHandler } from "react";
import { useTranslation } from "../../../base/i18n";
import { TeamAvatar } from "../../../kit/avatar";
import { classNames } from "../../../kit/class-names";
import { MenuRowAction, MenuRowWithAction } from "../../../kit/menus/menu-row-with-action";
import { RdIcon } from "../../../kit/rd-icon";
import type { TeamContextOptions } from "../teams/context-items";
import type { TeamRowDrag } from "./use-team-drag";

interface SwitcherTeamRowProps extends TeamContextOptions {
  id: string;
  label: string;
  on: boolean;
  unread: boolean;
  drag: TeamRowDrag | undefined;
  onSelect: () => void;
  onContextMenu: MouseEventHandler<HTMLElement>;
}

export function SwitcherTeamRow({
  id,
  label,
  on,
  pinned,
  unread,
  drag,
  onSelect,
  onTogglePin,
  onStep,
  onContextMenu,
}: SwitcherTeamRowProps) {
  const { t } = useTranslation();

  function stepByKey(event: KeyboardEvent) {
    if (event.altKey && (event.key === "ArrowUp" || event.key === "ArrowDown")) {
      event.preventDefault();
      onStep(event.key === "ArrowUp" ? "up" : "down");
    }
  }

  return (
    <MenuRowWithAction
      {...drag?.handlers}
      className={classNames("switcher-team", drag?.isDragged && "is-dragged")}
      data-drop-edge={drag?.dropEdge}
      aria-label={unread ? `${label}, ${t("Unread")}` : label}
      aria-current={on}
      aria-keyshortcuts="Alt+ArrowUp Alt+ArrowDown"
      onSelect={onSelect}
      onKeyDown={stepByKey}
      onContextMenu={onContextMenu}
    >
      <TeamAvatar id={id} name={label} size="xs" />
      <span className="clip">{label}</span>
      {unread && <span className="unread-dot" role="img" aria-label={t("Unread")} />}
      <MenuRowAction
        icon="pin"
        label={pinned ? t("Unpin {{label}}", { label }) : t("Pin {{label}}", { label })}
        isOn={pinned}
        onSelect={onTogglePin}
      />
      {on && <RdIcon name="check" size="sm" />}
    </MenuRowWithAction>
  );
}
