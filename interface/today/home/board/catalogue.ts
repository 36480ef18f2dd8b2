/*
 * Fixed table of the widgets that the board can show, from which the types, the guard and the
 * lists below are derived. A key added to `DEFINITIONS` therefore becomes a `WidgetType` at once,
 * and a `WidgetId` unless it is the project pin. Other code looks up a type here to get its text,
 * size limits, placeholder kind, link and data needs. The limits also decide which width presets a
 * widget offers.
 */
import { msg } from "@shared/i18n/msg";
import type { RdIconName } from "../../../kit/rd-icon";

/**
 * Divisible by 2 and by 3, so that the presets below are whole columns: 8, 12 and 16 of 24.
 */
export const DASHBOARD_CANVAS_COLS = 24;

/** In columns and rows. Every widget can have the full width. */
interface LayoutLimits {
  defaultW: number;
  defaultH: number;
  /**
   * Also the lower bound for the width presets. There is no `maxW`, because the number of columns
   * takes its place.
   */
  minW: number;
  minH: number;
  maxH: number;
}

export interface OpenTarget {
  href: string;
  label: string;
}

interface WidgetDefinition {
  label: string;
  description: string;
  icon: RdIconName;
  limits: LayoutLimits;
  /** The look of its placeholder. "planning" and "metrics" have padding, the others reach the frame's edges. */
  body: "checks" | "people" | "rows" | "planning" | "metrics";
  /**
   * Without it, the widget's menus have no entry for opening a page, unless the frame is given a
   * target of its own.
   */
  open?: OpenTarget;
  /**
   * Stores that must be loaded while a widget of this type is in the layout. `BoardDataKeeper`
   * reads this, so a widget that needs one of them has to list it here.
   */
  requires?: readonly ("habits" | "goals" | "routines" | "projects")[];
}

/**
 * Shared by several widgets. Those that need another bound spread it and override single values,
 * as `quick_actions` does with `minW: 8`, which lets it keep the "Third" preset.
 */
const COMPACT: LayoutLimits = { defaultW: 12, defaultH: 6, minW: 9, minH: 5, maxH: 10 };
const OPEN_INSIGHTS = { href: "/home/insights", label: msg("Open Insights") };

/** In the order of the list for adding widgets. */
const DEFINITIONS = {
  tasks_overview: {
    label: msg("Tasks"),
    description: msg("Overdue and due today, checked off in place"),
    icon: "tasks",
    limits: { defaultW: 12, defaultH: 12, minW: 8, minH: 5, maxH: 16 },
    body: "checks",
    open: { href: "/home/tasks", label: msg("Open Tasks") },
  },
  upcoming: {
    label: msg("Upcoming"),
    description: msg("Tasks due in the next 7 days"),
    icon: "calendar",
    limits: COMPACT,
    body: "checks",
    open: { href: "/home/calendar", label: msg("Open Calendar") },
  },
  teams_preview: {
    label: msg("Teams"),
    description: msg("Teams you belong to"),
    icon: "users",
    limits: COMPACT,
    body: "people",
    open: { href: "/home/teams", label: msg("Open Teams") },
  },
  quick_actions: {
    label: msg("Quick create"),
    description: msg("New task, note, habit, or goal"),
    icon: "plus",
    limits: { ...COMPACT, minW: 8, minH: 6 },
    body: "checks",
  },
  planning_prompt: {
    label: msg("Plan and review"),
    description: msg("Morning plan or evening review"),
    icon: "sunrise",
    limits: { defaultW: 24, defaultH: 3, minW: 14, minH: 3, maxH: 6 },
    body: "planning",
  },
  personal_today: {
    label: msg("Progress"),
    description: msg("Tasks, habits, and routines done today"),
    icon: "gauge",
    limits: { defaultW: 12, defaultH: 8, minW: 10, minH: 6, maxH: 14 },
    body: "rows",
    open: OPEN_INSIGHTS,
    requires: ["habits", "goals", "routines"],
  },
  habits_today: {
    label: msg("Habits"),
    description: msg("Check off today’s habits"),
    icon: "flame",
    limits: COMPACT,
    body: "checks",
    open: { href: "/home/habits", label: msg("Open Habits") },
    requires: ["habits"],
  },
  goals_progress: {
    label: msg("Goals"),
    description: msg("Progress on active goals"),
    icon: "target",
    limits: COMPACT,
    body: "rows",
    open: { href: "/home/goals", label: msg("Open Goals") },
    requires: ["goals"],
  },
  routines_today: {
    label: msg("Routines"),
    description: msg("Check off today’s routines"),
    icon: "checklist",
    limits: COMPACT,
    body: "checks",
    open: { href: "/home/habits?tab=routines", label: msg("Open Routines") },
    requires: ["routines"],
  },
  insights_snapshot: {
    label: msg("Insights"),
    description: msg("Open, overdue, and done this week"),
    icon: "chart",
    limits: { defaultW: 12, defaultH: 4, minW: 10, minH: 4, maxH: 14 },
    body: "metrics",
    open: OPEN_INSIGHTS,
    requires: ["habits", "goals", "routines"],
  },
  project_pin: {
    label: msg("Project"),
    description: msg("Open tasks in this project"),
    icon: "folder",
    limits: { ...COMPACT, maxH: 12 },
    body: "checks",
    requires: ["projects"],
  },
} as const satisfies Record<string, WidgetDefinition>;

/**
 * `satisfies` checks the entries but keeps their literal keys, so this is a union of the names and
 * not just `string`.
 */
export type WidgetType = keyof typeof DEFINITIONS;
/** Each of these can be on the board once. Pinned projects can be added any number of times. */
export type WidgetId = Exclude<WidgetType, "project_pin">;

/**
 * The same object under a wider type. Here `open` and `requires` can be read for any widget type,
 * while in the literal type they exist only on the entries that set them.
 */
export const WIDGET_DEFINITIONS: Readonly<Record<WidgetType, WidgetDefinition>> = DEFINITIONS;

/**
 * `Object.hasOwn` rejects inherited names: "constructor" is in every plain object but isn't a
 * widget. A project pin is rejected too, as its type alone doesn't tell which project is meant.
 */
export const isWidgetId = (value: unknown): value is WidgetId =>
  typeof value === "string" && value !== "project_pin" && Object.hasOwn(DEFINITIONS, value);

/**
 * Keeps the key order of `DEFINITIONS`, so moving an entry there moves its row in the library
 * panel.
 */
export const ALL_DASHBOARD_WIDGET_IDS: readonly WidgetId[] = Object.keys(DEFINITIONS).filter(isWidgetId);

/**
 * Has each `WidgetId` once, including the ones that are hidden by default. A new widget has to be
 * added here by hand, since the type doesn't demand a complete list.
 */
export const DEFAULT_WIDGET_ORDER: readonly WidgetId[] = [
  "planning_prompt",
  "tasks_overview",
  "upcoming",
  "personal_today",
  "habits_today",
  "goals_progress",
  "routines_today",
  "teams_preview",
  "insights_snapshot",
  "quick_actions",
];

/**
 * Taking these from the order above leaves planning, tasks, upcoming, progress and teams, which
 * are the widgets of the default board.
 */
export const DEFAULT_HIDDEN: readonly WidgetId[] = [
  "habits_today",
  "goals_progress",
  "routines_today",
  "insights_snapshot",
  "quick_actions",
];

const WIDTH_PRESETS = [
  { label: msg("Third"), w: 8 },
  { label: msg("Half"), w: 12 },
  { label: msg("Two thirds"), w: 16 },
  { label: msg("Full width"), w: DASHBOARD_CANVAS_COLS },
];

export const layoutItemLimits = (type: WidgetType): LayoutLimits => WIDGET_DEFINITIONS[type].limits;

/**
 * Drops presets that are narrower than the widget may be. With `minW` 14, `planning_prompt` gets
 * only 16 and 24 columns; with `minW` 9, `upcoming` gets 12, 16 and 24.
 */
export const widthPresetsFor = (type: WidgetType) => WIDTH_PRESETS.filter(({ w }) => w >= layoutItemLimits(type).minW);
