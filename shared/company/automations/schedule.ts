import { z } from "zod";
import { TIME_OF_DAY_PATTERN, text } from "../../common/fields";
import { AUTOMATION_LIMITS as LIMITS } from "./limits";

export const timeSchema = z.string().regex(TIME_OF_DAY_PATTERN);

export function isIanaTimeZone(value: string): boolean {
  try {
    new Intl.DateTimeFormat("en", { timeZone: value });
    return true;
  } catch {
    return false;
  }
}

/** Settings of other frequencies are kept. */
export const scheduleConfigSchema = z
  .strictObject({
    frequency: z.enum(["daily", "weekly", "monthly"]),
    time: timeSchema,
    timezone: text(1, LIMITS.timezone),
    /** 0 is Sunday. */
    weekdays: z.array(z.int().min(0).max(6)).min(1).max(7).optional(),
    dayOfMonth: z.int().min(1).max(LIMITS.dayOfMonth).optional(),
  })
  .refine(({ timezone }) => isIanaTimeZone(timezone), {
    path: ["timezone"],
    error: "Enter a valid IANA timezone",
  })
  .refine(({ frequency, weekdays }) => frequency !== "weekly" || Boolean(weekdays?.length), {
    path: ["weekdays"],
    error: "Weekly schedules need at least one weekday",
  })
  .refine(({ frequency, dayOfMonth }) => frequency !== "monthly" || dayOfMonth !== undefined, {
    path: ["dayOfMonth"],
    error: "Monthly schedules need a day of the month",
  });
export type AutomationScheduleConfig = z.infer<typeof scheduleConfigSchema>;
