import { useTranslation } from "../../../base/i18n";
import { useHabits } from "../../../personal/habits/provider";
import { useRoutines } from "../../../personal/routines/provider";
import { TaskContextMenuOverlays } from "../../../tasks/actions/task-menu";
import { useOpenNewTaskOn } from "../../../tasks/store/new-task";
import { TodayCheckRow } from "../check-row";
import { type TodayCheckItem, useRoutineItems } from "../day/check-items";
import { useDay } from "../day/providers";
import { TodayTaskList, useTodayTaskRows } from "../task-rows";
import { TodayAddRow, TodayGroup } from "./frames";
import type { HiddenSections } from "./sections";
import { TodayCheckGroupSkeleton, TodayTasksGroupSkeleton } from "./skeletons";

/** Each group only waits for its own data. */
export function TodayGroups({ hidden, habitItems }: { hidden: HiddenSections; habitItems: readonly TodayCheckItem[] }) {
  const { t } = useTranslation();
  const [habits, routines] = [useHabits(), useRoutines()];
  const routineItems = useRoutineItems();
  return (
    <>
      {!hidden.has("tasks") && <TodayTaskGroups />}
      {!hidden.has("habits") && <TodayCheckGroup label={t("Habits")} items={habitItems} loading={habits.isLoading} />}
      {!hidden.has("routines") && (
        <TodayCheckGroup label={t("Routines")} items={routineItems} loading={routines.isLoading} />
      )}
    </>
  );
}

function TodayTaskGroups() {
  const { t } = useTranslation();
  const { todayKey, overdue, dueToday, isLoading, isWhole } = useDay();
  const { rows, menu } = useTodayTaskRows();
  const openNewTaskOn = useOpenNewTaskOn();
  if (isLoading) {
    return <TodayTasksGroupSkeleton />;
  }
  return (
    <>
      {overdue.length > 0 && (
        <TodayGroup danger label={t("Overdue")} count={isWhole ? overdue.length : undefined}>
          <TodayTaskList tasks={overdue} rows={rows} />
        </TodayGroup>
      )}
      <TodayGroup label={t("Today")} count={isWhole ? dueToday.length : undefined}>
        <TodayTaskList tasks={dueToday} rows={rows} />
        <TodayAddRow onAdd={() => openNewTaskOn(todayKey)} />
      </TodayGroup>
      <TaskContextMenuOverlays menu={menu} />
    </>
  );
}

interface TodayCheckGroupProps {
  label: string;
  items: readonly TodayCheckItem[];
  loading: boolean;
}

function TodayCheckGroup({ label, items, loading }: TodayCheckGroupProps) {
  if (loading) {
    return <TodayCheckGroupSkeleton label={label} />;
  }
  return (
    items.length > 0 && (
      <TodayGroup label={label} count={items.length}>
        {items.map((item) => (
          <TodayCheckRow key={item.id} item={item} />
        ))}
      </TodayGroup>
    )
  );
}
