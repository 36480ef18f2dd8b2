import { readField } from "@shared/common/read-field";
import { readErrorMessage } from "@shared/errors/read-error";
import { msg } from "@shared/i18n/msg";
import { t } from "../../base/i18n";

interface IssueSigns<Issue> {
  issue: Issue;
  names?: readonly string[];
  words?: RegExp;
}

/** Finds the first row that matches the error's name or message. */
const matchIssue = <Issue>(table: readonly IssueSigns<Issue>[], failure: unknown): Issue | undefined =>
  table.find(
    ({ names, words }) =>
      names?.includes(String(readField(failure, "name"))) || words?.test(readErrorMessage(failure) ?? ""),
  )?.issue;

export const CAMERA_ISSUE_MESSAGES = {
  none_detected: msg("No camera detected. Connect a camera or make sure it is enabled in your system settings."),
  permission_denied: msg(
    "Camera access is blocked. Allow camera access for Tarnivex in your system privacy settings, then try again.",
  ),
  in_use: msg("Your camera is already in use. Close other apps using the camera and try again."),
  unsupported: msg("Camera capture is not available in this environment."),
  timeout: msg("Your camera did not respond in time. Unplug it, reconnect, and try again."),
  unknown: msg("We could not start your camera. Make sure it is connected, enabled, and not in use by another app."),
};

export type CameraIssue = keyof typeof CAMERA_ISSUE_MESSAGES;

const CAMERA_SIGNS: readonly IssueSigns<CameraIssue>[] = [
  { issue: "unsupported", names: ["NotSupportedError"], words: /not supported|unsupported|getusermedia/i },
  { issue: "none_detected", names: ["NotFoundError", "DevicesNotFoundError"], words: /not found|no device|no camera/i },
  {
    issue: "permission_denied",
    names: ["NotAllowedError", "PermissionDeniedError", "SecurityError"],
    words: /permission|denied|not allowed|blocked/i,
  },
  {
    issue: "in_use",
    names: ["NotReadableError", "TrackStartError"],
    words: /in use|not readable|could not start video|device is busy|failed to allocate/i,
  },
  { issue: "timeout", names: ["TimeoutError", "AbortError"], words: /timed out|timeout|took too long/i },
];

/** The error followed by its causes. */
function collectErrorChain(failure: unknown): unknown[] {
  const chain: unknown[] = [];
  for (let item = failure; item && !chain.includes(item); item = readField(item, "cause")) {
    chain.push(item);
  }
  return chain;
}

export function classifyCameraError(failure: unknown): CameraIssue {
  const chain = collectErrorChain(failure);
  const joined = { message: chain.map(readErrorMessage).join(" ") };
  return [...chain, joined].map((item) => matchIssue(CAMERA_SIGNS, item)).find(Boolean) ?? "unknown";
}

const SCREEN_SHARE_MESSAGES = {
  cancelled: msg("Screen share cancelled"),
  none_available: msg("No screen or window was available to share"),
  unsupported: msg("Screen sharing is not supported in this environment"),
};

const SCREEN_SHARE_SIGNS: readonly IssueSigns<keyof typeof SCREEN_SHARE_MESSAGES>[] = [
  { issue: "cancelled", names: ["NotAllowedError", "AbortError"], words: /cancel|aborted|denied/i },
  { issue: "none_available", names: ["NotFoundError"] },
  { issue: "unsupported", words: /not supported/i },
];

export const isScreenShareUserCancel = (failure: unknown): boolean =>
  matchIssue(SCREEN_SHARE_SIGNS, failure) === "cancelled";

export function resolveScreenShareErrorMessage(failure: unknown, fallback: string): string {
  const issue = matchIssue(SCREEN_SHARE_SIGNS, failure);
  return issue ? t(SCREEN_SHARE_MESSAGES[issue]) : fallback;
}
