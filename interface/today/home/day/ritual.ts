import { t } from "../../../base/i18n";
import type { RdIconName } from "../../../kit/rd-icon";
import type { TodayLoopPhase } from "./phase";
import { useDay } from "./providers";
import { isRitualDoneOn, type RitualKind, useRitualDone } from "./ritual-done";

export interface TodayRitual {
  done: boolean;
  icon: RdIconName;
  title: string;
  body: string;
  action: string;
  href: string;
}

export function ritualForPhase(
  phase: TodayLoopPhase,
  dueToday: number,
  doneToday: number,
  doneOn: Record<RitualKind, boolean> = { morning: false, evening: false },
): TodayRitual | null {
  if (phase === "now") {
    return null;
  }
  const texts =
    phase === "morning"
      ? { title: t("Plan your day"), body: morningBody(dueToday), action: t("Start planning") }
      : { title: t("Wrap up your day"), body: eveningBody(doneToday), action: t("Start review") };
  const icon = phase === "morning" ? "sunrise" : "moon";
  return { ...texts, icon, done: doneOn[phase], href: `/home/planning/${phase}` };
}

function morningBody(count: number): string {
  if (count === 0) {
    return t("Pick your focus goals and line up today.");
  }
  return count === 1
    ? t("1 task due today. Pick your focus and line up the rest.")
    : t("{{count}} tasks due today. Pick your focus and line up the rest.", { count });
}

function eveningBody(count: number): string {
  if (count === 0) {
    return t("Review today and line up tomorrow.");
  }
  return count === 1
    ? t("You finished 1 task. Review it and line up tomorrow.")
    : t("You finished {{count}} tasks. Review them and line up tomorrow.", { count });
}

/** `body` contains the number of tasks, which is only correct when the day `isWhole`. */
export function useTodayRitual(phase: TodayLoopPhase): TodayRitual | null {
  const { todayKey, dueToday, doneToday } = useDay();
  const state = useRitualDone();
  return ritualForPhase(phase, dueToday.length, doneToday.length, {
    morning: isRitualDoneOn(state, "morning", todayKey),
    evening: isRitualDoneOn(state, "evening", todayKey),
  });
}
