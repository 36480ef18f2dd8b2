import { z } from "zod";
import { trimmedText } from "../../common/fields";
import { taskStatusSchema } from "../../productivity/tasks";

/** For each priority, the tool's values that are mapped to it. */
export const priorityShape = <Values extends z.ZodType<string[]>>(values: Values) => ({
  urgent: values,
  high: values,
  medium: values,
  low: values,
});

type PriorityValues = z.infer<z.ZodObject<ReturnType<typeof priorityShape>>>;

export const priorityValues = ({ urgent, high, medium, low }: PriorityValues): string[] => [
  ...urgent,
  ...high,
  ...medium,
  ...low,
];

export const repeats = (values: readonly string[]): boolean => new Set(values).size < values.length;

export const toolId = (error: string) => trimmedText(1, 64).regex(/^[A-Za-z0-9_-]*$/, { error });

export const categoryNameSchema = trimmedText(1, 100);

/** If a key is invalid, this returns the error message of the key. */
const byId = <Value extends z.ZodType>(key: ReturnType<typeof toolId>, value: Value) =>
  z.record(key, value, {
    error: (issue) => (issue.code === "invalid_key" ? issue.issues[0]?.message : undefined),
  });

const size = (entries: object) => Object.keys(entries).length;

/** The mappings from a tool's columns to statuses and from its labels to categories. */
export const idMappings = (
  key: ReturnType<typeof toolId>,
  errors: { none: string; statuses: string; categories: string },
) => ({
  statuses: byId(key, taskStatusSchema)
    .refine((entries) => size(entries) > 0, { error: errors.none })
    .refine((entries) => size(entries) <= 100, { error: errors.statuses }),
  categories: byId(key, categoryNameSchema).refine((entries) => size(entries) <= 50, { error: errors.categories }),
  priorities: priorityShape(z.array(key).max(50)),
});
