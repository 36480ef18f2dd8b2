import { type Ref, useMemo } from "react";
import { useTranslation } from "../../../base/i18n";
import { useOwnProjects } from "../../../core/projects/store";
import { useTeams } from "../../../core/teams/context";
import { Button } from "../../../kit/button";
import { formatTodayHeading } from "../../../kit/dates/format";
import { RdIcon } from "../../../kit/rd-icon";
import { EmptyState } from "../../../kit/states/empty-state";
import { TaskContextMenuOverlays } from "../../../tasks/actions/task-menu";
import { DayLoadError } from "../day/load-error";
import { useDay } from "../day/providers";
import { TodayFrame } from "../list/frames";
import { useTodayTaskRows } from "../task-rows";
import type { WidgetType } from "./catalogue";
import { BoardContext } from "./context";
import { HomeWidgetBoard } from "./grid";
import type { DashboardLayout } from "./layout";
import { dashboardLayoutPrefs } from "./stored-layout";

interface HomeWidgetsViewProps {
  editing: boolean;
  onAddWidget: () => void;
  scrollRef: Ref<HTMLDivElement>;
}

export function HomeWidgetsView({ editing, onAddWidget, scrollRef }: HomeWidgetsViewProps) {
  const { t } = useTranslation();
  const { now } = useDay();
  const { layout } = dashboardLayoutPrefs.useValue();
  const { rows, menu } = useTodayTaskRows();
  const board = useMemo(() => ({ editing, rows }), [editing, rows]);
  return (
    <TodayFrame scrollRef={scrollRef}>
      <DayLoadError orElse={useWidgetsError(layout)} />
      <h2 className="today__date">{formatTodayHeading(now)}</h2>
      {layout.length > 0 ? (
        <BoardContext value={board}>
          <HomeWidgetBoard items={layout} editing={editing} />
        </BoardContext>
      ) : (
        <EmptyState
          icon="grid"
          title={t("No widgets on Home")}
          hint={t("Add the widgets you want to see first each day.")}
          action={
            <Button variant="primary" onClick={onAddWidget}>
              <RdIcon name="plus" size="sm" />
              {t("Add widget")}
            </Button>
          }
        />
      )}
      <TaskContextMenuOverlays menu={menu} />
    </TodayFrame>
  );
}

/** The first error of the stores that the board's widgets use. */
function useWidgetsError(layout: DashboardLayout): string | null {
  const shows = (type: WidgetType) => layout.some((item) => item.type === type);
  const projects = useOwnProjects(shows("project_pin"));
  const { teams, error } = useTeams();
  return projects.error ?? (shows("teams_preview") && teams.length === 0 ? error : null);
}
