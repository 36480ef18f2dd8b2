import { clientUpdatePolicyApi } from "@shared/api/client-update-policy";
import { type ClientUpdatePolicy, clientUpdatePolicySchema, type DesktopReleasePlatform } from "@shared/update-policy";
import { type ClientUpdateLevel, resolveClientUpdateLevel } from "@shared/updates";
import { app } from "electron";
import { getApiConfig } from "../../api/api-config";
import { createApiClient } from "../../api/client";
import { createStoredRecord } from "../../base/stored-record";
import { getAppVersion } from "../app-version";
import { findDesktopUpdatePlatform } from "./addresses";

const POLICY_POLL_INTERVAL_MS = 3_600_000;

interface PolicyState {
  level: ClientUpdateLevel;
  policy: ClientUpdatePolicy | null;
  /** Whether this client can install updates itself. On Linux only an AppImage can. */
  canSelfUpdate: boolean;
  installFailed: boolean;
}

const cachedPolicy = createStoredRecord("update-policy.json", clientUpdatePolicySchema);

let currentPolicy: ClientUpdatePolicy | null = null;
let installFailed = false;

/** Called whenever the policy may have changed. */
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

/** Lasts until the client quits. The next start may try again. */
export function noteInstallFailed(): void {
  installFailed = true;
  tellListeners();
}

const devPolicySetting = () => (app.isPackaged ? undefined : process.env.TARNIVEX_DEV_UPDATE_POLICY);

/** Imitates a policy in a development run, to look at the update screens. */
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

/** Uses the last known policy until the service has answered. */
export function loadClientUpdatePolicy(): void {
  const platform = findDesktopUpdatePlatform();
  if (platform) {
    const cached = cachedPolicy.read();
    currentPolicy =
      buildDevPolicyOverride(devPolicySetting(), platform) ?? (cached?.platform === platform ? cached : null);
  }
}

/** Never throws: without an answer, the current policy stays in force. */
export async function refreshClientUpdatePolicy(): Promise<void> {
  const platform = findDesktopUpdatePlatform();
  if (!platform || devPolicySetting()) {
    return;
  }
  const client = createApiClient(clientUpdatePolicyApi, getApiConfig());
  const policy = await client.get({ platform }).catch(() => null);
  if (policy?.platform === platform) {
    currentPolicy = policy;
    cachedPolicy.write(policy);
    tellListeners();
  }
}

export function startClientUpdatePolicyPoll(): void {
  // Delayed, because the first request of a process is slow and would hold up the window.
  setImmediate(refreshClientUpdatePolicy);
  setInterval(refreshClientUpdatePolicy, POLICY_POLL_INTERVAL_MS);
}
