import { SETTINGS_PATH } from "@shared/links/routes";
import type { SupportTicketCategory } from "@shared/support/tickets";

interface SupportLinkOptions {
  category?: SupportTicketCategory;
  /** Opens the form for a new ticket. */
  create?: boolean;
  ticketId?: string;
  attachLog?: boolean;
}

/** The address of the support panel in the settings. */
export function resolveSupportHref({ category, create, ticketId, attachLog }: SupportLinkOptions = {}): string {
  const query = new URLSearchParams({
    panel: "support",
    ...(category && { category }),
    ...(create && { create: "1" }),
    ...(ticketId && { ticket: ticketId }),
    ...(attachLog && { attachLog: "1" }),
  });
  return `${SETTINGS_PATH}?${query}`;
}

export const isSupportDockHiddenOnRoute = (pathname: string, search: string): boolean =>
  pathname === SETTINGS_PATH && new URLSearchParams(search).get("panel") === "support";
