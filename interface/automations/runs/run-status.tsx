import type { AutomationRun, AutomationRunSkipReason, AutomationRunStepStatus } from "@shared/company/automations/runs";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import { msg } from "@shared/i18n/msg";
import { t } from "../../base/i18n";
import { AUTOMATION_RUN_STATUS_LABELS } from "../../company/labels";
import { formatMediumDateTime } from "../../kit/dates/format";
import "../../kit/chip.css";

/** A run is shown with the dot of the step status with the same name. */
export const STEP_STATUSES: Readonly<Record<AutomationRunStepStatus, { label: string; dot: string }>> = {
  succeeded: { label: msg("Done"), dot: "var(--success)" },
  failed: { label: msg("Failed"), dot: "var(--danger)" },
  skipped: { label: msg("Skipped"), dot: "var(--text-tertiary)" },
  waiting: { label: msg("Waiting"), dot: "var(--warning)" },
  pending: { label: msg("Not run"), dot: "var(--text-tertiary)" },
};

const SKIP_REASON_LABELS: Readonly<Record<AutomationRunSkipReason, string>> = {
  conditions_not_met: msg("Conditions not met"),
  loop_guard: msg("Stopped to avoid a loop"),
  subject_deleted: msg("Item was deleted"),
  rule_disabled: msg("Automation turned off"),
};

const DISCORD_DELIVERY_CODES = [
  "DISCORD_DESTINATION_NOT_FOUND",
  "DISCORD_DESTINATION_PAUSED",
  "DISCORD_WEBHOOK_UNREACHABLE",
  "DISCORD_RATE_LIMITED",
  "DISCORD_DELIVERY_FAILED",
];

export const runStatusLabel = (status: AutomationRun["status"]): string => t(AUTOMATION_RUN_STATUS_LABELS[status]);

export const runTitle = ({ subjectLabel, status }: AutomationRun): string => subjectLabel || runStatusLabel(status);

export const runErrorText = (error: string): string =>
  DISCORD_DELIVERY_CODES.includes(error.trim()) ? t(getUserErrorMessage(error.trim(), { fallback: error })) : error;

export function automationRunDetail({ errorMessage, skipReason, status, resumeAt }: AutomationRun): string | null {
  if (errorMessage) {
    return runErrorText(errorMessage);
  }
  if (skipReason) {
    return t(SKIP_REASON_LABELS[skipReason]);
  }
  return status === "waiting" && resumeAt ? t("Resumes {{time}}", { time: formatMediumDateTime(resumeAt) }) : null;
}

export const RunDot = ({ status }: Pick<AutomationRun, "status">) => (
  <i className="ui-dot" style={{ "--dot": STEP_STATUSES[status].dot }} role="img" aria-label={runStatusLabel(status)} />
);
