import { z } from "zod";
import { dateTime, id } from "../common/fields";

export const authSessionPlatformSchema = z.enum(["desktop", "mobile", "web"]);

/** One device on which an account is signed in. */
export const authSessionSchema = z.object({
  id,
  /** Whether this is the session that sent the request. */
  current: z.boolean(),
  platform: authSessionPlatformSchema,
  os: z.string().nullable(),
  deviceName: z.string().nullable(),
  appVersion: z.string().nullable(),
  approxLocation: z.string().nullable(),
  createdAt: dateTime,
  lastActiveAt: dateTime,
});
export type AuthSession = z.infer<typeof authSessionSchema>;

export const staffUserSessionSchema = authSessionSchema.omit({ current: true });
