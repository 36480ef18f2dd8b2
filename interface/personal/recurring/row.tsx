import type { RecurringTask } from "@shared/productivity/recurring-tasks";
import { memo } from "react";
import { useTranslation } from "../../base/i18n";
import { formatRecurringScheduleLabel } from "../../core/personal/recurring/schedule-label";
import { formatLifeContextLabel } from "../../data/life-context";
import { parseDayKey } from "../../kit/dates/days";
import { SettingsSwitch } from "../../kit/fields/switch";
import { OWN_EVENTS } from "../../kit/floating/own-events";
import { LibraryGridRow, LibraryRowPrimaryCell } from "../../kit/library/library-row";
import type { ContextMenuItem } from "../../kit/menus/context-menu-items";
import { RowMenu } from "../../kit/menus/row-menu";
import { formatDueDisplay } from "../../tasks/model/due-label";
import { LIBRARY_RECURRING_COLUMNS } from "./columns";
import "./row.css";

export type RecurringTaskActions = Record<"edit" | "toggleStatus" | "delete", (rule: RecurringTask) => unknown>;

interface RecurringTaskListItemProps {
  rule: RecurringTask;
  today: string;
  /** If set, the title is a link and the row itself can't be clicked. */
  detailHref: string | undefined;
  /** A ref, so that changed actions don't redraw the row. */
  actions: Readonly<{ current: RecurringTaskActions }>;
  isReadOnly: boolean;
}

const formatRecurringNextRun = ({ status, nextDueDate }: RecurringTask, now: Date) =>
  status === "active"
    ? formatDueDisplay(nextDueDate, now, { includeTime: false })
    : { text: "Paused", title: null, tone: "paused" };

export const RecurringTaskListItem = memo(function RecurringTaskListItem(props: RecurringTaskListItemProps) {
  const { rule, today, detailHref, actions, isReadOnly } = props;
  const { t } = useTranslation();
  const { title, lifeContext } = rule;
  const isActive = rule.status === "active";
  const toggleLabel = isActive ? "Pause" : "Resume";
  const schedule = formatRecurringScheduleLabel(rule);
  const next = formatRecurringNextRun(rule, parseDayKey(today));
  const run = (action: keyof RecurringTaskActions) => () => void actions.current[action](rule);
  const menuItems: ContextMenuItem[] = isReadOnly
    ? []
    : [
        { id: "edit", label: t("Edit recurring task"), onSelect: run("edit") },
        { id: "toggle-status", label: toggleLabel, onSelect: run("toggleStatus") },
        { id: "delete", label: t("Delete recurring task"), destructive: true, onSelect: run("delete") },
      ];
  return (
    <LibraryGridRow
      className="recurring-row"
      columns={LIBRARY_RECURRING_COLUMNS}
      muted={!isActive}
      menuItems={menuItems}
      onOpen={detailHref || isReadOnly ? undefined : run("edit")}
    >
      <LibraryRowPrimaryCell icon="repeat" title={title} href={isReadOnly ? undefined : detailHref} />
      <span className="recurring-row__meta clip" title={schedule}>
        {schedule}
      </span>
      <span className="recurring-row__meta clip" data-tone={next.tone} title={next.title ?? undefined}>
        {next.text}
      </span>
      <span className="recurring-row__meta recurring-row__list">
        <i className="ui-dot" style={{ "--dot": `var(--context-${lifeContext})` }} aria-hidden="true" />
        {formatLifeContextLabel(lifeContext)}
      </span>
      <span className="recurring-row__switch" {...OWN_EVENTS}>
        <SettingsSwitch
          checked={isActive}
          disabled={isReadOnly}
          ariaLabel={`${toggleLabel} ${title}`}
          onToggle={run("toggleStatus")}
        />
      </span>
      <RowMenu items={menuItems} />
    </LibraryGridRow>
  );
});
