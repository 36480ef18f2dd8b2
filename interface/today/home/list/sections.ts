import { parseTextList } from "@shared/common/parse-json";
import { msg } from "@shared/i18n/msg";
import { readStoredText, writeStoredText } from "../../../base/stored-text";

/** Shared by all users of this device. */
const HIDDEN_SECTIONS_KEY = "tarnivex.today.hidden-sections";

export const TODAY_MAIN_SECTIONS = [
  { id: "ritual", label: msg("Morning plan and evening review") },
  { id: "tasks", label: msg("Overdue and today") },
  { id: "habits", label: msg("Habits") },
  { id: "routines", label: msg("Routines") },
] as const;

export const TODAY_RAIL_SECTIONS = [
  { id: "tomorrow", label: msg("Tomorrow") },
  { id: "goals", label: msg("Focus goals") },
  { id: "week", label: msg("This week") },
] as const;

export type TodaySection = (typeof TODAY_MAIN_SECTIONS | typeof TODAY_RAIL_SECTIONS)[number];

/** May contain ids that this version doesn't know. */
export type HiddenSections = ReadonlySet<string>;

export const readHiddenTodaySections = (): HiddenSections =>
  new Set(parseTextList(readStoredText(HIDDEN_SECTIONS_KEY)));

/** Also stores the new set. */
export function toggleTodaySection(hidden: HiddenSections, id: TodaySection["id"]): HiddenSections {
  const next = new Set(hidden);
  if (!next.delete(id)) {
    next.add(id);
  }
  writeStoredText(HIDDEN_SECTIONS_KEY, JSON.stringify([...next]));
  return next;
}
