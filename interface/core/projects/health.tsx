import { PROJECT_HEALTH_LABELS, type ProjectHealth, projectHealthSchema } from "@shared/productivity/projects";
import { t, useTranslation } from "../../base/i18n";
import { Chip } from "../../kit/chip";

const TONES = { on_track: "ok", at_risk: "warn", off_track: "bad", on_hold: "hold", complete: "done" } as const;

type ProjectHealthTone = (typeof TONES)[ProjectHealth];

export const HEALTH_CHIP_TONES = {
  ok: "success",
  warn: "warning",
  bad: "danger",
  hold: "neutral",
  done: "info",
} as const satisfies Record<ProjectHealthTone, string>;

/** The labels are translated where they are shown. */
export const PROJECT_HEALTH_OPTIONS = projectHealthSchema.options.map((value) => ({
  value,
  label: PROJECT_HEALTH_LABELS[value],
  tone: TONES[value],
}));

export function projectHealthPresentation(health: string | null | undefined): {
  label: string;
  tone: ProjectHealthTone | "none";
} {
  const option = PROJECT_HEALTH_OPTIONS.find(({ value }) => value === health);
  return option ? { label: t(option.label), tone: option.tone } : { label: "", tone: "none" };
}

export function ProjectHealthLabel({ health }: { health: string | null | undefined }) {
  useTranslation();
  const { label, tone } = projectHealthPresentation(health);
  return tone === "none" ? null : (
    <Chip
      variant="status"
      tone={HEALTH_CHIP_TONES[tone]}
      icon={<i className="ui-dot" style={{ "--dot": "currentColor" }} />}
    >
      {label}
    </Chip>
  );
}
