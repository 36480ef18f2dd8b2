import { z } from "zod";

const scopeKindSchema = z.enum(["company", "department", "team", "project"]);

/** The user's settings for a report. Kinds and presets are in the order of their menus. */
export const reportConfigSchema = z.object({
  type: z.enum(["project_health", "task_throughput", "workload", "approvals", "automations", "departments"]),
  scope: z.object({ kind: scopeKindSchema, id: z.string().nullable() }),
  range: z.object({
    preset: z.enum(["last_7", "last_30", "last_90", "this_month", "last_month", "this_quarter", "custom"]),
    /** Day keys, for "custom". */
    from: z.string().optional(),
    to: z.string().optional(),
  }),
});

export type ReportConfig = z.infer<typeof reportConfigSchema>;
export type ReportType = ReportConfig["type"];
export type ReportScope = ReportConfig["scope"];
export type ReportRangeInput = ReportConfig["range"];

export const COMPANY_SCOPE: ReportScope = { kind: "company", id: null };

export const DEFAULT_REPORT_CONFIG: ReportConfig = {
  type: "project_health",
  scope: COMPANY_SCOPE,
  range: { preset: "last_30" },
};

/** Null if the scope is the whole company. */
export const reportScopeId = ({ kind, id }: ReportScope): string | null => (kind !== "company" && id) || null;

export const encodeReportScope = (scope: ReportScope): string =>
  reportScopeId(scope) ? `${scope.kind}:${scope.id}` : "company";

export function decodeReportScope(value: string): ReportScope {
  const [name, id] = value.split(":");
  const kind = scopeKindSchema.safeParse(name).data;
  return kind && kind !== "company" && id ? { kind, id } : COMPANY_SCOPE;
}

export function reportConfigKey({ type, scope, range: { preset, from = "", to = "" } }: ReportConfig): string {
  return `${type}|${scope.kind}:${scope.id ?? ""}|${preset === "custom" ? `custom:${from}:${to}` : preset}`;
}
