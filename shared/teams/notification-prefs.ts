import { z } from "zod";
import { carriesSomething, dateTime, id, TIME_OF_DAY_PATTERN, text } from "../common/fields";
import { notificationTypeSchema } from "./notifications";

export const NOTIFICATION_PREF_DAYS = ["mon", "tue", "wed", "thu", "fri", "sat", "sun"] as const;
export const notificationPrefDaySchema = z.enum(NOTIFICATION_PREF_DAYS);

export const notificationEmailModeSchema = z.enum(["off", "instant", "digest"]);

export const timeOfDaySchema = z.string().regex(TIME_OF_DAY_PATTERN, { error: "Use HH:mm (24h)" });

export const notificationChannelsSchema = z.object({
  inApp: z.boolean(),
  desktop: z.boolean(),
  email: notificationEmailModeSchema,
});

export const notificationTypePrefSchema = z.object({ muted: z.boolean(), email: z.boolean() });

export const notificationQuietHoursSchema = z.object({
  enabled: z.boolean(),
  start: timeOfDaySchema,
  end: timeOfDaySchema,
  timeZone: text(1, 64),
  days: z.array(notificationPrefDaySchema).max(7),
});

export const notificationPrefCategoriesSchema = z.object({
  tasks: z.boolean(),
  habits: z.boolean(),
  goals: z.boolean(),
  routines: z.boolean(),
  messages: z.boolean(),
  teams: z.boolean(),
  work: z.boolean(),
  github: z.boolean(),
  account: z.boolean(),
});
export const notificationPrefCategoryIdSchema = notificationPrefCategoriesSchema.keyof();
export const NOTIFICATION_PREF_CATEGORIES = notificationPrefCategoryIdSchema.options;

const mutedTeamIds = z.array(id).max(200);

export const notificationPrefsSchema = z.object({
  pushEnabled: z.boolean(),
  categories: notificationPrefCategoriesSchema,
  updatedAt: dateTime,
  channels: notificationChannelsSchema,
  types: z.partialRecord(notificationTypeSchema, notificationTypePrefSchema),
  mutedTeamIds,
  quietHours: notificationQuietHoursSchema,
});
export type NotificationPrefs = z.infer<typeof notificationPrefsSchema>;

/** If only one of the two times changes, it isn't compared with the stored one. */
export const quietHoursPatchSchema = notificationQuietHoursSchema
  .partial()
  .refine(({ start, end }) => start === undefined || start !== end, {
    path: ["end"],
    error: "start and end must differ",
  });

export const updateNotificationPrefsRequestSchema = z
  .object({
    pushEnabled: z.boolean(),
    categories: z
      .partialRecord(notificationPrefCategoryIdSchema, z.boolean())
      .refine((categories) => Object.keys(categories).length > 0, {
        error: "categories must include at least one known category",
      }),
    channels: notificationChannelsSchema.partial(),
    types: z.partialRecord(notificationTypeSchema, notificationTypePrefSchema.partial()),
    mutedTeamIds,
    quietHours: quietHoursPatchSchema,
  })
  .partial()
  .refine(carriesSomething, { error: "Provide at least one preference to update" });

/** Mobile devices that receive push notifications. */
export const pushDevicePlatformSchema = z.enum(["ios", "android"]);

export const unregisterPushDeviceRequestSchema = z.object({ token: text(1, 512) });

export const registerPushDeviceRequestSchema = unregisterPushDeviceRequestSchema.extend({
  platform: pushDevicePlatformSchema,
  deviceName: text(1, 120).optional(),
});

export const registerPushDeviceResponseSchema = registerPushDeviceRequestSchema.extend({
  deviceName: text(0, 120).nullable(),
  updatedAt: dateTime,
});
