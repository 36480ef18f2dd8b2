/*
 * Builds the entries for a widget's two menus: open its page, set its width, remove it. The hook
 * creates them once with their handlers; `toContextMenuItems` flattens them for the context menu,
 * and `HomeWidgetMenu` draws them in groups behind the options button. Layout changes go through
 * the board's actions, and a removal is followed by a toast.
 */
import { useNavigate } from "react-router";
import { t } from "../../../base/i18n";
import { Tooltip } from "../../../kit/floating/tooltip";
import { IconButton } from "../../../kit/icon-button";
import type { ContextMenuItem } from "../../../kit/menus/context-menu-items";
import { MenuItem, MenuSeparator } from "../../../kit/menus/menu-item";
import { RdMenuPanel } from "../../../kit/menus/rd-menu-panel";
import { useRdMenu } from "../../../kit/menus/use-rd-menu";
import { RdIcon } from "../../../kit/rd-icon";
import { useToast } from "../../../kit/toasts/toast-provider";
import { changeCanvasLayout, removeLayoutItem } from "./actions";
import { type OpenTarget, widthPresetsFor } from "./catalogue";
import { applyWidthPreset, type DashboardLayoutItem } from "./layout";

/**
 * Taken from the hook, so both menus follow when an entry changes.
 */
type WidgetMenuItems = ReturnType<typeof useWidgetMenuItems>;

/** The entries that both menus of a widget have. */
export function useWidgetMenuItems(item: DashboardLayoutItem, target: OpenTarget | undefined) {
  const navigate = useNavigate();
  const { toast } = useToast();
  return {
    open: target && {
      id: "open",
      label: t(target.label),
      icon: <RdIcon name="arrowright" size="sm" />,
      // `void` discards the promise that `navigate` may return, as the handler has nothing to wait
      // for.
      onSelect: () => void navigate(target.href),
    },
    widths: widthPresetsFor(item.type).map(({ label, w }) => ({
      id: `width-${w}`,
      label: t(label),
      checked: item.w === w,
      // Works on the layout passed to the callback, not on the one from the last render, so it
      // builds on changes made in between.
      onSelect: () => changeCanvasLayout((layout) => applyWidthPreset(layout, item.instanceId, w)),
    })),
    remove: {
      id: "remove",
      label: t("Remove from Home"),
      icon: <RdIcon name="minus" size="sm" />,
      destructive: true,
      onSelect() {
        // The removal itself supplies the text and the action, so the toast fits the widget that
        // was removed.
        const { message, action } = removeLayoutItem(item);
        toast.success(message, { action });
      },
    },
  };
}

/**
 * The context menu is a flat list without headings, so each width says "Width:" in its label.
 * `checked` is taken out of the entry and shown as an icon instead.
 */
export const toContextMenuItems = ({ open, widths, remove }: WidgetMenuItems): ContextMenuItem[] => [
  ...(open ? [open] : []),
  ...widths.map(({ label, checked, ...width }) => ({
    ...width,
    label: t("Width: {{label}}", { label }),
    icon: checked && <RdIcon name="check" size="sm" />,
  })),
  remove,
];

/**
 * Here the widths stand under a heading and have the role of radio items, so their plain labels
 * are enough.
 */
export function HomeWidgetMenu({ title, items: { open, widths, remove } }: { title: string; items: WidgetMenuItems }) {
  const menu = useRdMenu();
  const label = t("{{title}} options", { title });
  // Wraps each entry's handler, so that choosing an entry also closes the menu.
  const choose = (onSelect: () => void) => menu.closeAnd(onSelect, false);
  return (
    <div ref={menu.rootRef} className="home-widget__menu">
      <Tooltip content={t("Options")}>
        <IconButton icon="more" label={label} {...menu.triggerProps} />
      </Tooltip>
      <RdMenuPanel menu={menu} label={label}>
        {open && (
          <>
            <MenuItem icon={open.icon} onClick={choose(open.onSelect)}>
              {open.label}
            </MenuItem>
            <MenuSeparator />
          </>
        )}
        <p className="ui-menu__head">{t("Width")}</p>
        {widths.map((width) => (
          <MenuItem key={width.id} role="menuitemradio" checked={width.checked} onClick={choose(width.onSelect)}>
            {width.label}
          </MenuItem>
        ))}
        <MenuSeparator />
        <MenuItem destructive icon={remove.icon} onClick={choose(remove.onSelect)}>
          {remove.label}
        </MenuItem>
      </RdMenuPanel>
    </div>
  );
}
