export const PHASE_PARAM = "phase";

const PHASES = ["morning", "now", "evening"] as const;
export type TodayLoopPhase = (typeof PHASES)[number];

const TODAY_LOOP_EVENING_HOUR = 17;

const parseTodayLoopPhase = (value: string | null) => PHASES.find((phase) => phase === value);

function resolveTodayLoopPhaseFromHour(hour: number, cutoffHour: number): TodayLoopPhase {
  if (hour < cutoffHour) {
    return "morning";
  }
  return hour >= TODAY_LOOP_EVENING_HOUR ? "evening" : "now";
}

/** The address takes precedence over the time of day. */
export const resolveTodayLoopPhase = (queryPhase: string | null, hour: number, cutoffHour: number): TodayLoopPhase =>
  parseTodayLoopPhase(queryPhase) ?? resolveTodayLoopPhaseFromHour(hour, cutoffHour);
