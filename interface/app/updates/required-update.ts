import { resolveDownloadEffectivePercent, type UpdatePolicyView, type UpdateStatus } from "@shared/updates";
import { isDownloadProgressIndeterminate } from "./download-progress";

const DEFAULT_COUNTDOWN_MS = 90_000;

type Phase = "countdown" | "installer" | "downloading" | "failed" | "checking";
export type RequiredUpdateAction = "restart" | "installer" | "retry";

export interface RequiredUpdateView {
  phase: Phase;
  version: string | null;
  /** Null while the progress is unknown. */
  percent: number | null;
  countdownSeconds: number;
  paused: boolean;
  primary: RequiredUpdateAction;
}

export const isRequiredOverlayVisible = (policy: UpdatePolicyView, status: UpdateStatus): boolean =>
  policy.level === "required" && status.state !== "installing";

function resolvePhase({ canSelfUpdate, installFailed }: UpdatePolicyView, { state }: UpdateStatus): Phase {
  switch (state) {
    case "downloaded":
      return canSelfUpdate && !installFailed ? "countdown" : "installer";
    case "downloading":
      return "downloading";
    case "error":
      return "failed";
    default:
      return "checking";
  }
}

const PRIMARY: Readonly<Partial<Record<Phase, RequiredUpdateAction>>> = {
  countdown: "restart",
  installer: "installer",
};

function resolvePercent(status: UpdateStatus): number | null {
  if (status.state !== "downloading") {
    return null;
  }
  const { percent, transferred, total } = status;
  return isDownloadProgressIndeterminate(percent, transferred, total)
    ? null
    : resolveDownloadEffectivePercent(percent, transferred, total);
}

export function resolveRequiredUpdateView(policy: UpdatePolicyView, status: UpdateStatus): RequiredUpdateView {
  const { remainingMs, paused } = policy.countdown ?? { remainingMs: DEFAULT_COUNTDOWN_MS, paused: false };
  const phase = resolvePhase(policy, status);
  return {
    phase,
    version: status.state === "downloaded" || status.state === "available" ? status.version : null,
    percent: resolvePercent(status),
    countdownSeconds: Math.max(0, Math.ceil(remainingMs / 1000)),
    paused,
    primary: PRIMARY[phase] ?? "retry",
  };
}
