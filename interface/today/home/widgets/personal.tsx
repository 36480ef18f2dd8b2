import { ROUTINES_LIBRARY_HREF } from "@shared/links/personal-items";
import { useNavigate } from "react-router";
import { useTranslation } from "../../../base/i18n";
import { RdRow } from "../../../kit/rows/rd-row";
import { useGoals } from "../../../personal/goals/provider";
import { isGoalActive } from "../../../personal/goals/rules";
import { useHabits } from "../../../personal/habits/provider";
import { useRoutines } from "../../../personal/routines/provider";
import type { WidgetProps } from "../board/context";
import { HomeWidgetFrame } from "../board/frame";
import { TodayCheckRow } from "../check-row";
import { type TodayCheckItem, useHabitItems, useRoutineItems } from "../day/check-items";
import { useDay } from "../day/providers";
import { RowMeter, WidgetEmpty, type WidgetEmptyProps } from "./pieces";

export function HabitsWidget({ item }: WidgetProps) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const { habits, isLoading } = useHabits();
  return (
    <CheckItemsWidget
      item={item}
      items={useHabitItems(useDay().todayKey)}
      isLoading={isLoading}
      noun={t("habits")}
      icon="flame"
      title={habits.length > 0 ? t("Nothing due today") : t("No habits yet")}
      hint={t("Habits you track show here to check off each day.")}
      action={{ label: t("New habit"), run: () => navigate("/home/habits?create=1") }}
    />
  );
}

export function RoutinesWidget({ item }: WidgetProps) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const { routines, isLoading } = useRoutines();
  return (
    <CheckItemsWidget
      item={item}
      items={useRoutineItems()}
      isLoading={isLoading}
      noun={t("routines")}
      icon="checklist"
      title={routines.length > 0 ? t("Nothing due today") : t("No routines yet")}
      hint={t("Routines show here to check off each day.")}
      action={{ label: t("New routine"), run: () => navigate(`${ROUTINES_LIBRARY_HREF}&create=1`) }}
    />
  );
}

interface CheckItemsWidgetProps extends WidgetProps, WidgetEmptyProps {
  items: readonly TodayCheckItem[];
  isLoading: boolean;
  noun: string;
}

function CheckItemsWidget({ item, items, isLoading, noun, ...empty }: CheckItemsWidgetProps) {
  const { t } = useTranslation();
  return (
    <HomeWidgetFrame
      item={item}
      count={items.filter(({ done }) => !done).length}
      loading={{ active: isLoading, label: t("Loading {{noun}}", { noun }) }}
    >
      {items.length > 0 ? items.map((row) => <TodayCheckRow key={row.id} item={row} />) : <WidgetEmpty {...empty} />}
    </HomeWidgetFrame>
  );
}

export function GoalsWidget({ item }: WidgetProps) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const { goals, isLoading } = useGoals();
  const active = goals.filter(isGoalActive);
  return (
    <HomeWidgetFrame item={item} count={active.length} loading={{ active: isLoading, label: t("Loading goals") }}>
      {active.length > 0 ? (
        active.map(({ id, title, progressPercent }) => (
          <RdRow
            key={id}
            title={title}
            trailing={<RowMeter percent={progressPercent} />}
            onOpen={() => navigate(`/home/goals/${id}`)}
          />
        ))
      ) : (
        <WidgetEmpty
          icon="target"
          title={t("No active goals")}
          hint={t("Set a goal to see its progress here.")}
          action={{ label: t("New goal"), run: () => navigate("/home/goals?create=1") }}
        />
      )}
    </HomeWidgetFrame>
  );
}
