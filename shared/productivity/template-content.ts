/*
 * Defines the content of task, routine and project templates and converts it in both directions.
 * Reading goes through schemas that replace unfit fields with defaults, so the rest of the program
 * gets complete payloads. Writing starts from loosely typed fields, picks a serializer by kind and
 * leaves out what the service's form doesn't need. Both directions share the default project
 * color, while times are resolved to a clock time only on writing or when other code asks for it.
 */
import { z } from "zod";
import { clockTime, color, id } from "../common/fields";
import { taskPrioritySchema } from "./tasks";
import { type TemplateKind, templateKindSchema } from "./templates";

export const DEFAULT_TEMPLATE_PROJECT_COLOR = "#6366f1";

/**
 * A missing or broken order becomes 0 instead of making its whole entry invalid.
 */
const order = z.int().catch(0);
/**
 * The fallback applies to the list as a whole: one entry without a text empties it, while a bad
 * order costs only that number.
 */
const lines = z.array(z.object({ text: z.string(), order })).catch([]);
const textOrNull = z.string().nullable().catch(null);

/**
 * Each field has its own fallback, so any object can be read, even an empty one. Unknown fields
 * are removed. A new field needs a fallback too, or older templates without it would no longer
 * parse.
 */
const taskContent = z.object({
  taskTitle: z.string().catch(""),
  taskDescription: textOrNull,
  /** The id of a category. In starter templates, the key of a built-in one. */
  category: textOrNull,
  priority: taskPrioritySchema.catch("medium"),
  tags: z.array(z.string()).catch([]),
  subtasks: lines,
  defaultDueOffsetDays: z.int().nullable().catch(null),
});

/**
 * The fallback "anytime" stays a part of the day here and becomes "09:00" only when it is
 * resolved.
 */
const routineContent = z.object({
  routineTitle: z.string().catch(""),
  /** A time such as "07:30". In starter templates, a part of the day. */
  timeOfDay: z.string().catch("anytime"),
  steps: lines,
});

/**
 * Entries are tasks and routines with their own fallbacks, so an incomplete entry is repaired. An
 * entry that isn't an object empties its whole list.
 */
const projectContent = z.object({
  projectTitle: z.string().catch(""),
  projectDescription: textOrNull,
  projectColor: color.catch(DEFAULT_TEMPLATE_PROJECT_COLOR),
  taskTemplates: z.array(taskContent.extend({ order })).catch([]),
  routineTemplates: z.array(routineContent).catch([]),
});

/**
 * Reads the content of a template and fills in missing fields, because the service doesn't check that the content fits
 * the kind.
 */
export const templateContentSchema = z.discriminatedUnion("kind", [
  z.object({ kind: z.literal("task"), payload: taskContent }),
  z.object({ kind: z.literal("routine"), payload: routineContent }),
  z.object({ kind: z.literal("project"), payload: projectContent }),
]);
export type TemplateContent = z.infer<typeof templateContentSchema>;

export type TaskTemplatePayload = z.infer<typeof taskContent>;
export type RoutineTemplatePayload = z.infer<typeof routineContent>;
export type ProjectTemplatePayload = z.infer<typeof projectContent>;
/**
 * Links each kind to its payload type. Tables and generic functions look the type up here, so a
 * payload can't be paired with the wrong kind.
 */
export interface TemplatePayloads {
  task: TaskTemplatePayload;
  routine: RoutineTemplatePayload;
  project: ProjectTemplatePayload;
}
export type TemplatePayload = TemplatePayloads[TemplateKind];

/** A table with one function for each kind of template. */
export type ByTemplateKind<Result, Rest extends unknown[] = []> = {
  /**
   * The mapped type requires an entry for each kind, so a new kind fails to compile until all
   * tables handle it.
   */
  [Kind in TemplateKind]: (payload: TemplatePayloads[Kind], ...rest: Rest) => Result;
};

/**
 * A Map finds only its own keys. A plain object would also answer to inherited names such as
 * "constructor".
 */
export const ROUTINE_TIME_BY_BUCKET: ReadonlyMap<string, string> = new Map([
  ["morning", "07:00"],
  ["afternoon", "13:00"],
  ["evening", "18:00"],
  ["anytime", "09:00"],
]);

/**
 * A valid clock time wins, then the part of the day, then 09:00. So "07:30" stays, "evening" gives
 * "18:00", and undefined becomes the unknown key "undefined" and gives "09:00".
 */
export const resolveRoutineClockTime = (time: unknown): string =>
  clockTime.safeParse(time).data ?? ROUTINE_TIME_BY_BUCKET.get(String(time)) ?? "09:00";

export const isTemplateCategoryIdForApi = (category: unknown): category is string => id.safeParse(category).success;

// The content in the service's format. Only the service validates it.

type Fields = Readonly<Record<string, unknown>>;

/**
 * The loose comparison covers both null and undefined, while 0, false and empty text are kept.
 * Returning an empty object lets the caller spread the result without adding a key.
 */
const given = (payload: Fields, name: string) => (payload[name] == null ? {} : { [name]: payload[name] });

/**
 * The key of a built-in category, such as "pm", is not an id and is therefore left out.
 */
const givenCategory = ({ category }: Fields) => (isTemplateCategoryIdForApi(category) ? { category } : {});

const entries = z.array(z.record(z.string(), z.unknown()));

/**
 * A missing list becomes an empty one. If the value isn't a list of objects, it is returned as it
 * came, so that the service can reject it instead of the content being lost unnoticed.
 */
function serializeEach(list: unknown, serialize: (entry: Fields) => Fields): unknown {
  const { data } = entries.safeParse(list ?? []);
  return data ? data.map(serialize) : list;
}

/**
 * Defaults are added only for missing or null values. A wrong value, such as an unknown priority,
 * is passed on unchanged.
 */
export const serializeTemplateTaskPayloadForApi = (payload: Fields) => ({
  taskTitle: payload.taskTitle,
  priority: payload.priority ?? "medium",
  tags: payload.tags ?? [],
  subtasks: payload.subtasks ?? [],
  ...given(payload, "taskDescription"),
  ...givenCategory(payload),
  ...given(payload, "defaultDueOffsetDays"),
});

export const serializeTemplateRoutinePayloadForApi = (payload: Fields) => ({
  routineTitle: payload.routineTitle,
  timeOfDay: resolveRoutineClockTime(payload.timeOfDay),
  steps: payload.steps ?? [],
});

/**
 * Tasks inside a project have a shorter form than task templates: description, tags, subtasks and
 * due offset are not sent.
 */
export const serializeTemplateProjectTaskPayloadForApi = (payload: Fields) => ({
  taskTitle: payload.taskTitle,
  order: payload.order,
  priority: payload.priority ?? "medium",
  ...givenCategory(payload),
});

/**
 * The color is the exception to passing values on: an invalid one such as "red" is replaced by the
 * default.
 */
export const serializeTemplateProjectPayloadForApi = (payload: Fields) => ({
  projectTitle: payload.projectTitle,
  projectColor: color.safeParse(payload.projectColor).data ?? DEFAULT_TEMPLATE_PROJECT_COLOR,
  taskTemplates: serializeEach(payload.taskTemplates, serializeTemplateProjectTaskPayloadForApi),
  routineTemplates: serializeEach(payload.routineTemplates, serializeTemplateRoutinePayloadForApi),
  ...given(payload, "projectDescription"),
});

const serializers = {
  task: serializeTemplateTaskPayloadForApi,
  routine: serializeTemplateRoutinePayloadForApi,
  project: serializeTemplateProjectPayloadForApi,
};

export const serializeTemplatePayloadForApi = (kind: TemplateKind, payload: Fields): Record<string, unknown> =>
  serializers[kind](payload);

const fields = z.record(z.string(), z.unknown());
/**
 * The loose object keeps the request's other fields, such as the title, but the payload must be an
 * object.
 */
const newTemplate = z.looseObject({ payload: fields });
const templateUpdate = z.looseObject({ payload: fields.nullish() });

export function serializeNewTemplateForApi(request: unknown): Fields {
  // Throws if the payload is missing or isn't an object, before anything is serialized.
  const template = newTemplate.parse(request);
  // A missing or unknown kind counts as a project.
  const kind = templateKindSchema.catch("project").parse(template.kind);
  return { ...template, payload: serializeTemplatePayloadForApi(kind, template.payload) };
}

/**
 * The order of the checks matters if a payload has several titles: a routine's title wins over a
 * project's. Without either, the payload counts as a task, so an update has to contain the title
 * of its routine or project.
 */
const kindOfPayload = (payload: Fields): TemplateKind =>
  "routineTitle" in payload ? "routine" : "projectTitle" in payload ? "project" : "task";

/** An update doesn't contain the template's kind, so it is derived from the fields. */
export function serializeTemplateUpdateForApi(request: unknown): Fields {
  // The payload is taken out first, so an update with a null payload is sent without that key.
  const { payload, ...update } = templateUpdate.parse(request);
  return payload ? { ...update, payload: serializeTemplatePayloadForApi(kindOfPayload(payload), payload) } : update;
}
