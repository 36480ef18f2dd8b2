import { parseJson } from "@shared/common/parse-json";
import { useState } from "react";
import { z } from "zod";
import { t } from "../../base/i18n";
import { readScopedStorageItem, writeScopedStorageItem } from "../../data/scoped-storage";
import { reportConfigKey, reportConfigSchema } from "./config";
import { REPORT_TYPES } from "./kinds";
import { reportRangeInputLabel } from "./presets";

const RECENT_REPORTS_LIMIT = 8;
const STORAGE_BASE_KEY = "tarnivex:company-recent-reports";

const entrySchema = z.object({
  config: reportConfigSchema,
  /** The company's name if the scope is the whole company. */
  scopeName: z.string(),
  generatedAt: z.iso.datetime({ offset: true }),
});
export type RecentReportEntry = z.infer<typeof entrySchema>;

export function parseRecentReports(stored: string | null): RecentReportEntry[] {
  const entries = z.array(z.unknown()).safeParse(parseJson(stored)).data ?? [];
  return entries.flatMap((entry) => entrySchema.safeParse(entry).data ?? []).slice(0, RECENT_REPORTS_LIMIT);
}

export function addRecentReport(entries: readonly RecentReportEntry[], entry: RecentReportEntry): RecentReportEntry[] {
  const others = entries.filter(({ config }) => reportConfigKey(config) !== reportConfigKey(entry.config));
  return [entry, ...others].slice(0, RECENT_REPORTS_LIMIT);
}

export const recentReportLabel = ({ config, scopeName }: RecentReportEntry): string =>
  [t(REPORT_TYPES[config.type].label), scopeName, reportRangeInputLabel(config.range)].filter(Boolean).join(" · ");

/** The user's latest reports, newest first. Mount the page anew for another company. */
export function useRecentReports(rootTeamId: string) {
  const key = `${STORAGE_BASE_KEY}:${rootTeamId}`;
  const read = () => parseRecentReports(readScopedStorageItem(key));
  const [recent, setRecent] = useState(read);
  function remember(entry: RecentReportEntry) {
    const entries = addRecentReport(read(), entry);
    writeScopedStorageItem(key, JSON.stringify(entries));
    setRecent(entries);
  }
  return { recent, remember };
}
