import { truncateSupportTicketContextString } from "@shared/support/ticket-rules";
import type { SupportTicketClientDiagnostics, SupportTicketContext } from "@shared/support/tickets";

const normalizeDesktopPlatform = (platform: string | undefined) =>
  platform === "win32" || platform === "darwin" ? platform : "linux";

/** Information about the client for the support team. */
export async function buildDesktopSupportDiagnostics(): Promise<SupportTicketClientDiagnostics> {
  const appVersion = truncateSupportTicketContextString(await window.app.getVersionLabel(), 40) ?? "unknown";
  const osVersion = truncateSupportTicketContextString(navigator.userAgent, 80);
  return { appVersion, platform: normalizeDesktopPlatform(window.app.platform), ...(osVersion && { osVersion }) };
}

export const buildDesktopSupportTicketContext = async (deepLinkPath: string): Promise<SupportTicketContext> => ({
  deepLinkPath: truncateSupportTicketContextString(deepLinkPath, 500),
  clientDiagnostics: await buildDesktopSupportDiagnostics(),
});
