/*
 * Draws the shell around a widget's content: heading, count, options menu, context menu and body.
 * Texts and the link come from the catalogue unless the widget passes its own. The menu entries
 * are built once and given to both menus. In edit mode the shell also shows a grip, which turns
 * arrow keys into layout changes and announces the result.
 */
import type { KeyboardEvent, ReactNode } from "react";
import { useTranslation } from "../../../base/i18n";
import { DASHBOARD_WIDGET_LOADING_OPTIONS } from "../../../base/use-smooth-loading";
import { announce } from "../../../kit/announcer";
import { Tooltip } from "../../../kit/floating/tooltip";
import { IconButton } from "../../../kit/icon-button";
import { useRowContextMenu } from "../../../kit/menus/use-context-menu";
import { AsyncContent } from "../../../kit/states/async-content";
import { StateHeadingContext } from "../../../kit/states/state-title";
import { nudgeWidget } from "./actions";
import { type OpenTarget, WIDGET_DEFINITIONS } from "./catalogue";
import { useBoard, type WidgetProps } from "./context";
import { isNudgeKey } from "./layout";
import { HomeWidgetMenu, toContextMenuItems, useWidgetMenuItems } from "./menus";
import { WidgetBody, WidgetBodySkeleton } from "./skeletons";

interface HomeWidgetFrameProps extends WidgetProps {
  /** Replaces the title in the catalogue. */
  title?: string | undefined;
  /**
   * Replaces the link in the catalogue, for a widget whose target depends on its content.
   */
  open?: OpenTarget | undefined;
  /**
   * Zero is hidden just like a missing count.
   */
  count?: number | undefined;
  /** While `active`, shows a placeholder and announces `label` to screen readers. */
  loading?: { active: boolean; label: string };
  children: ReactNode;
}

/**
 * `title` and `open` stay in `own`, so that the local `title` can hold the resolved text, which
 * the heading, the section's label, the grip and the menu share.
 */
export function HomeWidgetFrame({ item, count, loading, children, ...own }: HomeWidgetFrameProps) {
  const { t } = useTranslation();
  const { editing } = useBoard();
  const definition = WIDGET_DEFINITIONS[item.type];
  const title = own.title ?? t(definition.label);
  // Built in both modes, because the options button is there even when the board isn't being
  // edited.
  const menuItems = useWidgetMenuItems(item, own.open ?? definition.open);
  // The hook has to run on every render, so outside edit mode it gets an empty list instead of
  // being skipped.
  const { onContextMenu, menu } = useRowContextMenu(editing ? toContextMenuItems(menuItems) : []);
  return (
    <section className="home-widget" aria-label={title} onContextMenu={onContextMenu}>
      <div className="home-widget__head">
        {editing && <MoveHandle item={item} title={title} />}
        <h2 className="clip">{title}</h2>
        {Boolean(count) && <span className="count">{count}</span>}
        <HomeWidgetMenu title={title} items={menuItems} />
      </div>
      <StateHeadingContext value="h3">
        <WidgetBody type={item.type}>
          {loading ? (
            <AsyncContent
              {...DASHBOARD_WIDGET_LOADING_OPTIONS}
              loading={loading.active}
              label={loading.label}
              fallback={<WidgetBodySkeleton type={item.type} />}
            >
              {children}
            </AsyncContent>
          ) : (
            children
          )}
        </WidgetBody>
      </StateHeadingContext>
      {menu}
    </section>
  );
}

/**
 * The keyboard's way to do what dragging does with the pointer. Shown only while editing, so the
 * keys can't change the layout at other times.
 */
function MoveHandle({ item, title }: WidgetProps & { title: string }) {
  const { t } = useTranslation();
  const nudge = (event: KeyboardEvent) => {
    const { key, shiftKey } = event;
    // Other keys pass through untouched, so Tab and Enter keep working on the button.
    if (isNudgeKey(key)) {
      // Arrow keys would otherwise scroll the page while the widget moves.
      event.preventDefault();
      // The announcement uses the returned rectangle, not the one requested, so that it tells
      // where the widget ended up, for example when it was already at the edge. Columns and rows
      // count from 0 in the layout but are spoken from 1: `x` 12 is column 13.
      const { x, y, w, h } = nudgeWidget(item, key, shiftKey);
      announce(
        shiftKey
          ? t("{{title}}, width {{width}}, height {{height}}", { title, width: w, height: h })
          : t("{{title}}, column {{column}}, row {{row}}", { title, column: x + 1, row: y + 1 }),
      );
    }
  };
  return (
    <Tooltip content={t("Drag to move")}>
      <IconButton
        icon="grip"
        label={t("Move {{title}}. Arrow keys move, Shift and arrow keys resize.", { title })}
        className="home-widget__grip"
        onKeyDown={nudge}
      />
    </Tooltip>
  );
}
