import type { AuthMethods } from "@shared/account/oauth";
import type { UserProfile } from "@shared/account/profile";
import type { CreateSupportTicketResponse } from "@shared/support/tickets";
import { cleanup, render } from "@testing-library/react";
import { onTestFinished, vi } from "vitest";
import { type BridgeParts, installBridge, maja } from "./bridge";

export const PASSWORD_ONLY: AuthMethods = {
  hasPassword: true,
  linkedProviders: [],
  mfa: { enabled: false, totpEnabled: false, passkeys: [], recoveryCodesRemaining: 0 },
};

export const verifiedMaja: UserProfile = { ...maja, emailVerifiedAt: maja.createdAt };

/** Starts the whole interface on the settings page with this query. */
export async function openSettings(query: string, parts: BridgeParts = {}, user = verifiedMaja) {
  vi.resetModules();
  onTestFinished(() => {
    cleanup();
    localStorage.clear();
  });
  location.hash = `/home/settings?${query}`;
  const auth = {
    me: async () => user,
    getAuthMethods: async () => PASSWORD_ONLY,
    probeWebAuthnAvailability: async () => true,
    ...parts.auth,
  };
  const bridge = installBridge({ ...parts, auth }, user);
  const { App } = await import("../start/app");
  // Load the code first, because compiling it could take longer than a test waits.
  await Promise.all([import("../shell/routes/authenticated-routes"), import("../settings/settings-page")]);
  render(<App />);
  return bridge;
}

export const settingsQuery = (): string => location.hash.split("?")[1] ?? "";

export const refuse = (code: string, details?: Record<string, unknown>) => () =>
  Promise.reject({ code, message: "", details });

export const createdTicket: CreateSupportTicketResponse = {
  id: "ticket",
  category: "bugs",
  subject: "Calendar sync stopped",
  status: "open",
  createdAt: maja.createdAt,
  updatedAt: maja.createdAt,
  lastMessagePreview: null,
  lastMessageAt: null,
  initialMessageId: "opening",
};
