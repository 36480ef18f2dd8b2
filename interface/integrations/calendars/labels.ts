import { counted } from "@shared/common/counted";
import type { CalendarConnection, CalendarProvider } from "@shared/integrations/calendars";
import { t } from "../../base/i18n";
import { calendarAccountBrand } from "../../core/calendar/providers";
import { needsCalendarReconnect } from "./connections";

export function calendarConnectionSummary(connection: CalendarConnection): string {
  if (needsCalendarReconnect(connection)) {
    return t("Reconnect to keep using this account");
  }
  const count = connection.selectedCalendarCount;
  return count === 0 ? t("No calendars selected") : `${counted(count, "calendar")} selected`;
}

export const calendarConnectionOptionLabel = ({ accountEmail, provider }: CalendarConnection): string =>
  `${accountEmail} · ${calendarAccountBrand(provider)}`;

export const connectCalendarAccountLabel = (provider: CalendarProvider, existingCount: number): string =>
  `Connect ${existingCount > 0 ? "another " : ""}${calendarAccountBrand(provider)} account`;

export function calendarDisconnectConfirmCopy(providerLabel: string, accountEmail?: string | null) {
  const email = accountEmail?.trim();
  return {
    title: `Disconnect ${providerLabel}?`,
    message: email
      ? `${email} will stop importing events into Tarnivex. You can connect again anytime.`
      : `Tarnivex will stop importing events from ${providerLabel}. You can connect again anytime.`,
    confirmLabel: t("Disconnect"),
  };
}
