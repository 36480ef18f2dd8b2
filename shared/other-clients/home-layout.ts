/*
 * Checks the home screen layouts of a life context. Mobile has an ordered list of widgets, desktop
 * a grid of placed items, and both draw on the same widget ids. The update request is derived from
 * the full answer, so a change to either layout schema applies to reading and writing alike.
 */
import { z } from "zod";
import { dateTime, id, text } from "../common/fields";
import { lifeContextSchema } from "../common/life-context";

export const HOME_LAYOUT_WIDGET_IDS = [
  "tasks_overview",
  "upcoming",
  "teams_preview",
  "quick_actions",
  "habits_today",
  "goals_progress",
  "planning_prompt",
  "routines_today",
  "insights_snapshot",
  "personal_today",
] as const;

/**
 * The layout schemas demand exactly these version numbers, so raising one makes data with the
 * earlier number fail to parse.
 */
export const MOBILE_HOME_LAYOUT_VERSION = 4;
export const DESKTOP_HOME_LAYOUT_VERSION = 5;

const widgetId = z.enum(HOME_LAYOUT_WIDGET_IDS);
/**
 * The limit follows the id list, so adding a widget id raises it as well.
 */
const widgets = z.array(widgetId).max(HOME_LAYOUT_WIDGET_IDS.length);

export const mobileHomeLayoutPrefsSchema = z.object({
  version: z.literal(MOBILE_HOME_LAYOUT_VERSION),
  order: widgets.min(1),
  hidden: widgets,
  sizes: z.partialRecord(widgetId, z.enum(["compact", "comfortable", "expanded"])),
});

/**
 * The two refinements tie `config` to the type. A project_pin needs a projectId, and any other
 * widget must leave `config` out: even an empty object is rejected there, because it counts as
 * present.
 */
export const desktopHomeLayoutItemSchema = z
  .object({
    instanceId: text(1, 120),
    type: z.enum([...HOME_LAYOUT_WIDGET_IDS, "project_pin"]),
    config: z.object({ projectId: id.optional() }).optional(),
    x: z.int().min(0).max(23),
    y: z.int().min(0).max(500),
    w: z.int().min(1).max(24),
    h: z.int().min(1).max(50),
  })
  .refine((item) => item.type !== "project_pin" || item.config?.projectId, {
    path: ["config", "projectId"],
    error: "project_pin requires config.projectId",
  })
  .refine((item) => item.type === "project_pin" || !item.config, {
    path: ["config"],
    error: "config is only allowed for project_pin",
  });

export const desktopHomeLayoutPrefsSchema = z.object({
  version: z.literal(DESKTOP_HOME_LAYOUT_VERSION),
  hidden: widgets,
  layout: z.array(desktopHomeLayoutItemSchema).max(40),
});

export const homeLayoutQuerySchema = z.object({ context: lifeContextSchema });

const homeLayoutResponseSchema = z.object({
  context: lifeContextSchema,
  updatedAt: dateTime,
  mobile: mobileHomeLayoutPrefsSchema,
  desktop: desktopHomeLayoutPrefsSchema,
});

/**
 * Only the two outer keys become optional: a layout that is sent must be complete. An empty body
 * fails the refinement.
 */
export const updateHomeLayoutRequestSchema = homeLayoutResponseSchema
  .pick({ mobile: true, desktop: true })
  .partial()
  .refine((layouts) => layouts.mobile || layouts.desktop, { error: "Provide a mobile or desktop layout" });
