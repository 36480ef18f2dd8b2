import type { Task } from "@shared/productivity/tasks";
import { memo, useId, useMemo } from "react";
import { useTranslation } from "../../base/i18n";
import { usePlanningPrefs } from "../../core/planning/store";
import { useMonthlyNote } from "../../core/planning/texts";
import { FormAlert } from "../../kit/fields/form-alert";
import { TextArea } from "../../kit/fields/text-area";
import { PaneResizeHandle } from "../../kit/panes/pane-resize-handle";
import { usePaneResize } from "../../kit/panes/use-pane-resize";
import { RdGroupHeader } from "../../kit/rows/rd-row";
import { GoalsProvider, useGoals } from "../../personal/goals/provider";
import { isGoalActive } from "../../personal/goals/rules";
import { useTasks } from "../../tasks/store/context";
import { isPersistedTaskId } from "../../tasks/store/task-ids";
import { useWorkspaceTasks } from "../../tasks/store/use-workspace-tasks";
import { RitualTaskCheck } from "../../today/planning/task-check";
import { useRitualTaskActions } from "../../today/planning/use-task-actions";
import { CALENDAR_PLAN_RAIL_ID, CALENDAR_PLAN_RAIL_RESIZE } from "../plan-rail";
import { SlotSection } from "./slot-section";
import "../../kit/fields/form-field.css";
import "./rail.css";

interface OfMonth {
  monthKey: string;
}

/** The focus goals, top priorities and notes of the month that is shown. */
export function CalendarPlanRail({ monthKey }: OfMonth) {
  const { t } = useTranslation();
  const { cssStyle, handleProps } = usePaneResize(CALENDAR_PLAN_RAIL_RESIZE, "start");
  return (
    <div id={CALENDAR_PLAN_RAIL_ID} className="plan-rail-frame" style={cssStyle}>
      <PaneResizeHandle {...handleProps} edge="start" ariaLabel={t("Resize month plan")} />
      <GoalsProvider>
        <MonthPlanRail monthKey={monthKey} />
      </GoalsProvider>
    </div>
  );
}

const MonthPlanRail = memo(({ monthKey }: OfMonth) => {
  const { t } = useTranslation();
  const planning = usePlanningPrefs();
  const goals = useGoals();
  const tasks = useAllPersonalTasks();
  return (
    <aside className="plan-rail" aria-label={t("Month plan")} aria-busy={planning.isLoading || tasks.isLoading}>
      <FormAlert variant="error" message={planning.error ?? (goals.isUnavailable ? goals.error : tasks.error)} />
      <MonthFocus monthKey={monthKey} />
      <TopPriorities monthKey={monthKey} tasks={tasks} />
      <MonthNote monthKey={monthKey} />
    </aside>
  );
});

/** A plan's priorities may come from both workspaces, and the store's list may be filtered. */
function useAllPersonalTasks() {
  const [personal, business] = [useWorkspaceTasks("personal"), useWorkspaceTasks("business")];
  const missing = [personal, business].filter(({ hasList }) => !hasList);
  return {
    all: useMemo(() => personal.tasks.concat(business.tasks), [personal.tasks, business.tasks]),
    isWhole: missing.length === 0,
    isLoading: missing.some(({ error }) => !error),
    error: missing.find(({ error }) => error)?.error,
  };
}

function MonthFocus({ monthKey }: OfMonth) {
  const { t } = useTranslation();
  const planning = usePlanningPrefs();
  const { goals, isLoading, isUnavailable } = useGoals();
  const active = useMemo(() => goals.filter(isGoalActive), [goals]);
  return (
    <SlotSection
      heading={t("Month focus")}
      savedIds={planning.prefs.monthlyPlans[monthKey]?.focusGoalIds}
      items={active}
      offered={active}
      isLoading={planning.isLoading || isLoading}
      canAdd={!isUnavailable}
      disabled={!planning.isRead}
      lead="dot"
      rowOf={({ color, progressPercent }) => ({
        leading: <i className="ui-dot" style={{ "--dot": color }} />,
        meta: <span className="num">{progressPercent}%</span>,
      })}
      nameRemoveButton={(title) => t("Remove {{title}} from month focus", { title })}
      addLabel={t("Add focus goal")}
      emptyLabel={t("No other active goals")}
      onChange={(ids) => planning.setMonthlyFocusGoalIds(monthKey, ids)}
    />
  );
}

/** Leaves out tasks that are still being created, which have no id to store. */
const isOffered = ({ id, status }: Task) => status !== "done" && isPersistedTaskId(id);

function TopPriorities({ monthKey, tasks }: OfMonth & { tasks: ReturnType<typeof useAllPersonalTasks> }) {
  const { t } = useTranslation();
  const planning = usePlanningPrefs();
  const { toggleDone } = useRitualTaskActions();
  const store = useTasks();
  return (
    <SlotSection
      heading={t("Top priorities")}
      savedIds={planning.prefs.monthlyPlans[monthKey]?.priorityTaskIds}
      items={tasks.all}
      offered={useMemo(() => store.tasks.filter(isOffered), [store.tasks])}
      isLoading={planning.isLoading || tasks.isLoading}
      canAdd={tasks.isWhole}
      disabled={!planning.isRead}
      lead="check"
      rowOf={(task) => ({
        leading: <RitualTaskCheck task={task} onToggle={toggleDone} />,
        done: task.status === "done",
      })}
      nameRemoveButton={(title) => t("Remove {{title}} from top priorities", { title })}
      addLabel={t("Add priority")}
      emptyLabel={t("No open tasks to add")}
      onChange={(ids) => planning.setMonthlyPriorityTaskIds(monthKey, ids)}
    />
  );
}

function MonthNote({ monthKey }: OfMonth) {
  const { t } = useTranslation();
  const fieldId = useId();
  const { field, error } = useMonthlyNote(monthKey);
  return (
    <section className="plan-rail__note-section">
      <RdGroupHeader label={<label htmlFor={fieldId}>{t("Month note")}</label>} />
      <TextArea
        {...field}
        undoKey={monthKey}
        id={fieldId}
        className="ui-input"
        placeholder={t("What matters most this month?")}
      />
      <FormAlert variant="error" message={error} />
    </section>
  );
}
