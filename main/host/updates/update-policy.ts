import { clientUpdatePolicyApi } from "@shared/api/client-update-policy";
import { type ClientUpdatePolicy, clientUpdatePolicySchema, type DesktopReleasePlatform } from "@shared/update-policy";
import { type ClientUpdateLevel, resolveClientUpdateLevel } from "@shared/updates";
import { app } from "electron";
import { getApiBaseUrl } from "../../api/base-url";
import { createApiClient } from "../../api/client";
import { getAppVersion } from "../app-version";
import { createStoredRecord } from "../stored-record";
import { findDesktopUpdatePlatform } from "./addresses";

const POLICY_POLL_INTERVAL_MS = 3_600_000;

interface PolicyState {
  level: ClientUpdateLevel;
  policy: ClientUpdatePolicy | null;
  /** On Linux only an AppImage can replace itself. */
  canSelfUpdate: boolean;
  installFailed: boolean;
}

const cachedPolicy = createStoredRecord("update-policy.json", clientUpdatePolicySchema);

let currentPolicy: ClientUpdatePolicy | null = null;
let installFailed = false;

/** Told whenever the policy state may have changed. */
export const policyListeners = new Set<() => void>();

function tellListeners(): void {
  for (const listener of policyListeners) {
    listener();
  }
}

export const getClientUpdatePolicyState = (): PolicyState => ({
  level: resolveClientUpdateLevel(currentPolicy, getAppVersion()),
  policy: currentPolicy,
  canSelfUpdate: app.isPackaged && (process.platform !== "linux" || Boolean(process.env.APPIMAGE?.trim())),
  installFailed,
});

export const isForcedRequired = (): boolean => getClientUpdatePolicyState().level === "required";

/** Holds for this run: the next start may try again. */
export function noteInstallFailed(): void {
  installFailed = true;
  tellListeners();
}

const devPolicySetting = () => (app.isPackaged ? undefined : process.env.TARNIVEX_DEV_UPDATE_POLICY);

/** For looking at the update screens in a development run. */
function buildDevPolicyOverride(
  value: string | undefined,
  platform: DesktopReleasePlatform,
): ClientUpdatePolicy | null {
  if (value !== "required" && value !== "recommended") {
    return null;
  }
  return {
    platform,
    minimumVersion: value === "required" ? "99.0.0" : null,
    recommendedVersion: value === "recommended" ? "99.0.0" : null,
    message: "Preview message from TARNIVEX_DEV_UPDATE_POLICY.",
    updatedAt: new Date().toISOString(),
  };
}

/** The last known policy, until the service has answered. */
export function loadClientUpdatePolicy(): void {
  const platform = findDesktopUpdatePlatform();
  if (platform) {
    const cached = cachedPolicy.read();
    currentPolicy =
      buildDevPolicyOverride(devPolicySetting(), platform) ?? (cached?.platform === platform ? cached : null);
  }
}

/** Never fails: without an answer the present policy stays in force. */
export async function refreshClientUpdatePolicy(): Promise<void> {
  const platform = findDesktopUpdatePlatform();
  if (!platform || devPolicySetting()) {
    return;
  }
  const client = createApiClient(clientUpdatePolicyApi, { baseUrl: getApiBaseUrl() });
  const policy = await client.get({ platform }).catch(() => null);
  if (policy?.platform === platform) {
    currentPolicy = policy;
    cachedPolicy.write(policy);
    tellListeners();
  }
}

export function startClientUpdatePolicyPoll(): void {
  // The first request of a process takes its time, and the window goes first.
  setImmediate(refreshClientUpdatePolicy);
  setInterval(refreshClientUpdatePolicy, POLICY_POLL_INTERVAL_MS);
}
