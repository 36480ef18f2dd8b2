/*
 * Checks platform status data in both directions: what the public and staff clients read, and what
 * staff send to create or change incidents and to override a component. The staff shapes extend
 * the public ones, so a field added to a public shape also reaches staff. The incident requests
 * for creating and patching start from one shared set of fields and then loosen a few of them.
 */
import { z } from "zod";
import { carriesSomething, count, dateTime, id, text, trimmedText } from "../../common/fields";
import { nullableText } from "./common";

export const platformStatusComponentStateSchema = z.enum([
  "operational",
  "degraded",
  "partial_outage",
  "major_outage",
  "maintenance",
]);
export const platformStatusOverallSchema = platformStatusComponentStateSchema;
export const platformStatusIncidentKindSchema = z.enum(["outage", "maintenance"]);
/**
 * One list serves outages and maintenance alike. The schemas do not tie a status to a kind, so a
 * change to this list affects both.
 */
export const platformStatusIncidentStatusSchema = z.enum([
  "scheduled",
  "investigating",
  "identified",
  "monitoring",
  "in_progress",
  "resolved",
  "completed",
  "cancelled",
]);
export const platformStatusImpactSchema = z.enum(["minor", "major", "critical"]);

const slug = text(1, 32);

export const platformStatusComponentSchema = z.object({
  slug,
  name: z.string(),
  description: nullableText,
  status: platformStatusComponentStateSchema,
  /** The status that staff have set instead of the measured one. */
  manualStatus: platformStatusComponentStateSchema.nullable(),
});

export const platformStatusComponentPublicSchema = platformStatusComponentSchema.extend({
  statusMessage: nullableText,
});

/**
 * Probe details are flat: a value is a string, number, boolean or null, so a nested object or an
 * array fails.
 */
export const platformStatusProbeDetailsSchema = z.record(
  z.string(),
  z.union([z.string(), z.number(), z.boolean(), z.null()]),
);

export const platformStatusHealthCheckSchema = z.object({
  status: platformStatusComponentStateSchema,
  message: nullableText,
  checkedAt: dateTime,
  details: platformStatusProbeDetailsSchema.optional(),
});

export const platformStatusComponentStaffSchema = platformStatusComponentPublicSchema.extend({
  sortOrder: z.int(),
  probeStatus: platformStatusComponentStateSchema,
  healthCheck: platformStatusHealthCheckSchema,
});

export const platformStatusIncidentUpdateSchema = z.object({
  id,
  body: z.string(),
  status: platformStatusIncidentStatusSchema.nullable(),
  createdAt: dateTime,
  staffUsername: z.string(),
});

export const platformStatusIncidentSchema = z.object({
  id,
  title: z.string(),
  summary: nullableText,
  kind: platformStatusIncidentKindSchema,
  status: platformStatusIncidentStatusSchema,
  impact: platformStatusImpactSchema,
  affectedComponentSlugs: z.array(z.string()),
  startsAt: dateTime,
  endsAt: dateTime.nullable(),
  resolvedAt: dateTime.nullable(),
  createdAt: dateTime,
  updatedAt: dateTime,
  updates: z.array(platformStatusIncidentUpdateSchema),
});

const incidents = z.array(platformStatusIncidentSchema);

export const publicPlatformStatusResponseSchema = z.object({
  generatedAt: dateTime,
  overall: platformStatusOverallSchema,
  components: z.array(platformStatusComponentPublicSchema),
  activeIncidents: incidents,
  scheduledMaintenances: incidents,
  recentIncidents: incidents,
});

/**
 * extend() replaces the public components with the staff shape. Parsing the same data with the
 * public schema drops staff fields such as probeStatus, because z.object strips keys it does not
 * know.
 */
export const staffPlatformStatusResponseSchema = publicPlatformStatusResponseSchema.extend({
  components: z.array(platformStatusComponentStaffSchema),
  allIncidents: incidents,
});

/**
 * Plain fields rather than a schema, so that each request can spread them and replace a few. The
 * replacement must come after the spread, or the shared version would win.
 */
const changeable = {
  title: trimmedText(1, 200),
  summary: trimmedText(0, 5000),
  status: platformStatusIncidentStatusSchema.optional(),
  impact: platformStatusImpactSchema,
  affectedComponentSlugs: z.array(slug).min(1),
  startsAt: dateTime.optional(),
  endsAt: dateTime.optional(),
};

/**
 * The times are compared only for maintenance that has both of them. With equal start and end,
 * endsAt > startsAt is false and the request fails with the error on endsAt.
 */
export const platformStatusIncidentCreateRequestSchema = z
  .object({ ...changeable, summary: changeable.summary.optional(), kind: platformStatusIncidentKindSchema })
  .refine(({ kind, startsAt, endsAt }) => kind !== "maintenance" || !startsAt || !endsAt || endsAt > startsAt, {
    path: ["endsAt"],
    error: "Maintenance end must be after start",
  });

/**
 * Null differs from a missing key here: summary and endsAt accept null, the other fields do not.
 * affectedComponentSlugs may be left out, but an empty list still fails min(1).
 */
export const platformStatusIncidentPatchRequestSchema = z
  .object({ ...changeable, summary: changeable.summary.nullable(), endsAt: dateTime.nullable() })
  .partial()
  .refine(carriesSomething, { error: "At least one field is required" });

export const platformStatusIncidentUpdateCreateRequestSchema = z.object({
  body: trimmedText(1, 5000),
  status: platformStatusIncidentStatusSchema.optional(),
});

/**
 * manualStatus is nullable but not optional: null is a valid request, while an empty object fails.
 */
export const platformStatusComponentOverrideRequestSchema = platformStatusComponentSchema.pick({ manualStatus: true });

export const publicHealthStatusSchema = z.enum(["ok", "degraded", "error"]);
/**
 * latencyMs and message may be null or missing altogether, so readers have to handle both.
 */
export const publicDatabaseHealthSchema = z.object({
  status: publicHealthStatusSchema,
  latencyMs: count.nullish(),
  message: z.string().nullish(),
});
export const publicHealthResponseSchema = z.object({
  status: publicHealthStatusSchema,
  timestamp: dateTime,
  database: publicDatabaseHealthSchema,
});
