import { msg } from "@shared/i18n/msg";
import { memo, type ReactNode, useState } from "react";
import { translateLabels, useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { classNames } from "../../kit/class-names";
import { SegmentedControl } from "../../kit/fields/segmented-control";
import { useSpokenHits } from "../../kit/fields/use-spoken-hits";
import { MenuSeparator } from "../../kit/menus/menu-item";
import { PageHeader } from "../../kit/page/page-header";
import { RdIcon, type RdIconName } from "../../kit/rd-icon";
import type { TaskView } from "../model/constants";
import { useTasks } from "../store/context";
import { isNarrowedByService } from "../views/empty-kind";
import { useVisibleTasks } from "../views/use-visible-tasks";
import {
  CalendarColorDisplayRow,
  CalendarPeriodLabel,
  CalendarPeriodNav,
  CalendarPeriodRow,
  CalendarRangeControl,
} from "./calendar-controls";
import { TasksDisplayMenu } from "./display-menu";
import { TasksBarFilter } from "./filters/filter-button";
import { TasksBarSearch, TeamTasksSearch } from "./search";
import "./header.css";

type ViewOption = { value: TaskView; label: string; icon: RdIconName };

const LIST: ViewOption = { value: "list", label: msg("List"), icon: "list" };
const BOARD: ViewOption = { value: "board", label: msg("Board"), icon: "board" };
const PERSONAL_TASK_VIEW_OPTIONS: ViewOption[] = [
  LIST,
  BOARD,
  { value: "timeline", label: msg("Timeline"), icon: "timeline" },
];
const TEAM_TASK_VIEW_OPTIONS: ViewOption[] = [
  LIST,
  BOARD,
  { value: "calendar", label: msg("Calendar"), icon: "calendar" },
];

export const PersonalTasksHeader = memo(function PersonalTasksHeader({ canCreate }: { canCreate: boolean }) {
  const { t } = useTranslation();
  const hasTasks = useHasTasks();
  return (
    <PageHeader
      title={t("Tasks")}
      className="tasks-title"
      meta={<VisibleCount />}
      afterTitle={hasTasks && <ViewSwitch options={PERSONAL_TASK_VIEW_OPTIONS} />}
      actions={<Toolbar search={<TasksBarSearch />} canCreate={canCreate} tourTarget="tasks-new-button" />}
    />
  );
});

export function TeamTasksHeader({ canCreate }: { canCreate: boolean }) {
  const { t } = useTranslation();
  const { view, calMode, calAnchor, setCalMode, setCalAnchor } = useTasks();
  const isCalendar = view === "calendar";
  const period = isCalendar && <CalendarPeriodLabel mode={calMode} anchor={calAnchor} />;
  return (
    <>
      <PageHeader
        title={t("Tasks")}
        className={classNames("tasks-title", isCalendar && "tasks-title--calendar")}
        meta={<VisibleCount />}
        caption={period}
        afterTitle={
          <>
            <ViewSwitch options={TEAM_TASK_VIEW_OPTIONS} />
            {isCalendar && <CalendarPeriodNav mode={calMode} anchor={calAnchor} onAnchorChange={setCalAnchor} />}
          </>
        }
        actions={
          <>
            {isCalendar && <CalendarRangeControl mode={calMode} onModeChange={setCalMode} />}
            <Toolbar
              search={<TeamTasksSearch />}
              canCreate={canCreate}
              displayRows={isCalendar && <TeamCalendarDisplayRows />}
            />
          </>
        }
      />
      {isCalendar && <CalendarPeriodRow className="cal-period-row--team" caption={period} />}
    </>
  );
}

const TeamCalendarDisplayRows = () => (
  <>
    <CalendarColorDisplayRow />
    <MenuSeparator />
  </>
);

/** Also true while a filter hides all tasks or the list is loading, because the user still needs the controls. */
function useHasTasks(): boolean {
  const store = useTasks();
  const [had, setHad] = useState(false);
  const has = store.tasks.length > 0 || isNarrowedByService(store) || (had && store.isInitialLoading);
  if (has !== had) {
    setHad(has);
  }
  return has;
}

/** Shows nothing until the list is loaded. */
function VisibleCount() {
  const { isInitialLoading, error, filterSearch } = useTasks();
  const { length } = useVisibleTasks();
  useSpokenHits(filterSearch, length);
  return length === 0 && (isInitialLoading || error) ? null : length;
}

function ViewSwitch({ options }: { options: readonly ViewOption[] }) {
  const { t } = useTranslation();
  const { view, setView } = useTasks();
  return (
    <SegmentedControl
      ariaLabel={t("Task views")}
      options={translateLabels(options, t)}
      value={view}
      onChange={setView}
    />
  );
}

interface ToolbarProps {
  search: ReactNode;
  canCreate: boolean;
  tourTarget?: string;
  displayRows?: ReactNode;
}

/** Without any tasks, there is nothing to search or sort, and the empty state offers to create one. */
function Toolbar({ search, canCreate, tourTarget, displayRows }: ToolbarProps) {
  const { t } = useTranslation();
  const { isInitialLoading, startCreate } = useTasks();
  const hasTasks = useHasTasks();
  return (
    <>
      {hasTasks && (
        <>
          {search}
          <TasksBarFilter />
          <TasksDisplayMenu leadingRows={displayRows} />
        </>
      )}
      {canCreate && (hasTasks || isInitialLoading) && (
        <Button variant="primary" data-tour-target={tourTarget} onClick={() => startCreate()}>
          <RdIcon name="plus" size="sm" />
          {t("New task")}
        </Button>
      )}
    </>
  );
}
