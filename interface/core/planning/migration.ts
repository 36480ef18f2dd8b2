import { cutText } from "@shared/common/cut-text";
import { parseTextList } from "@shared/common/parse-json";
import {
  DEFAULT_PLANNING_PREFS,
  isEmptyPlanningPrefs,
  MAX_BACKLOG_TASKS,
  MAX_FOCUS_GOALS,
  MAX_PLANNING_TEXT_LENGTH,
  normalizeMonthlyPlan,
  type PlanningPrefs,
} from "@shared/productivity/planning-prefs";
import { readStoredText, removeStoredText, writeStoredText } from "../../base/stored-text";
import { watchAccount } from "../../data/write-queue";
import { isValidDayKey } from "../../kit/dates/days";
import {
  DAY_REFLECTION_PREFIX,
  FOCUS_GOALS_KEY,
  findOldPlanningKeys,
  MONTHLY_BACKLOG_PREFIX,
  MONTHLY_FOCUS_PREFIX,
  MONTHLY_NOTE_PREFIX,
  MONTHLY_PREFIXES,
  MONTHLY_PRIORITIES_PREFIX,
  MORNING_CUTOFF_KEY,
} from "./old-keys";
import { loadPlanningPrefs, patchPlanningPrefs, showSaveFailure } from "./store";

const PLANNING_PREFS_MIGRATED_KEY = "tarnivex:planning-prefs-migrated";
const MIGRATED = "v1";

/**
 * Moves the planning stored on this device to the first account without any. Resolves to false if it should be tried
 * again.
 */
export async function migratePlanningPrefs(): Promise<boolean> {
  const patch = buildPlanningPrefsMigrationPatch(await loadPlanningPrefs());
  if (!patch) {
    return true;
  }
  const isSameAccount = watchAccount();
  try {
    await patchPlanningPrefs(patch);
  } catch (failure) {
    if (isSameAccount()) {
      showSaveFailure(failure);
    }
    return false;
  }
  clearLocalPlanningPrefsAfterMigration();
  return true;
}

const hasPlanningPrefsMigrationCompleted = () => readStoredText(PLANNING_PREFS_MIGRATED_KEY) === MIGRATED;

function buildPlanningPrefsMigrationPatch(stored: PlanningPrefs): PlanningPrefs | null {
  const local = collectLocalPlanningPrefs();
  return hasPlanningPrefsMigrationCompleted() || isEmptyPlanningPrefs(local) || !isEmptyPlanningPrefs(stored)
    ? null
    : local;
}

function clearLocalPlanningPrefsAfterMigration() {
  findOldPlanningKeys().forEach(removeStoredText);
  writeStoredText(PLANNING_PREFS_MIGRATED_KEY, MIGRATED);
}

const collectLocalPlanningPrefs = (): PlanningPrefs => ({
  morningCutoffHour: readMorningCutoffHour(),
  focusGoalIds: readIds(FOCUS_GOALS_KEY).slice(0, MAX_FOCUS_GOALS),
  reflections: readLocalReflections(),
  monthlyPlans: readLocalMonthlyPlans(),
});

function readMorningCutoffHour(): number {
  const hour = Number(readStoredText(MORNING_CUTOFF_KEY) || Number.NaN);
  return hour >= 0 && hour <= 23 ? hour : DEFAULT_PLANNING_PREFS.morningCutoffHour;
}

const readIds = (key: string) => parseTextList(readStoredText(key));

const remaindersAfter = (prefix: string) =>
  findOldPlanningKeys().flatMap((key) => (key.startsWith(prefix) ? key.slice(prefix.length) : []));

const readLocalReflections = () =>
  Object.fromEntries(
    remaindersAfter(DAY_REFLECTION_PREFIX).flatMap((dayKey) => {
      const text = readStoredText(DAY_REFLECTION_PREFIX + dayKey);
      return text && isValidDayKey(dayKey) ? [[dayKey, cutText(text, MAX_PLANNING_TEXT_LENGTH)]] : [];
    }),
  );

const readLocalMonthlyPlans = () =>
  Object.fromEntries(
    MONTHLY_PREFIXES.flatMap(remaindersAfter)
      .filter((monthKey) => /^\d{4}-\d{2}$/.test(monthKey))
      .map((monthKey) => [
        monthKey,
        normalizeMonthlyPlan({
          focusGoalIds: readIds(MONTHLY_FOCUS_PREFIX + monthKey),
          priorityTaskIds: readIds(MONTHLY_PRIORITIES_PREFIX + monthKey),
          backlogTaskIds: readIds(MONTHLY_BACKLOG_PREFIX + monthKey).slice(0, MAX_BACKLOG_TASKS),
          note: cutText(readStoredText(MONTHLY_NOTE_PREFIX + monthKey) ?? "", MAX_PLANNING_TEXT_LENGTH),
        }),
      ]),
  );
