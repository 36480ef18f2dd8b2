import { upsertById } from "@shared/common/upsert";
import { getUserErrorMessage } from "@shared/errors/user-messages";
import type { CalendarConnection, CalendarProvider } from "@shared/integrations/calendars";
import { useState } from "react";
import { resolveEnglishErrorMessage, resolveErrorMessage } from "../../base/error-messages";
import { t } from "../../base/i18n";
import { calendarProviderLabel } from "../../core/calendar/providers";
import { watchAccount } from "../../data/write-queue";
import { useToast } from "../../kit";
import { isConnectCancelledMessage, resolveConnectedToast } from "../connect/connect-messages";
import { dispatchCalendarConnectionsChanged, publishCalendarConnections } from "./connections";

export const calendarConnectBusyKey = (provider: CalendarProvider, reconnect?: CalendarConnection): string =>
  reconnect?.id ?? provider;

/** Connects a calendar account in the browser, connects one again, or disconnects it. */
export function useCalendarConnectActions() {
  const { toast } = useToast();
  const [connecting, setConnecting] = useState<{ provider: CalendarProvider; busyKey: string } | null>(null);
  const [disconnectingId, setDisconnectingId] = useState<string | null>(null);
  const [actionError, setActionError] = useState<string | null>(null);

  /** Never rejects: answers null when it failed or was cancelled. */
  async function connect(
    provider: CalendarProvider,
    reconnect?: CalendarConnection,
    { access }: Partial<Pick<CalendarConnection, "access">> = {},
  ): Promise<CalendarConnection | null> {
    const own = { provider, busyKey: calendarConnectBusyKey(provider, reconnect) };
    const isSameAccount = watchAccount();
    setConnecting(own);
    setActionError(null);
    try {
      const connection = await window.integrations.connectCalendar(provider, {
        ...(reconnect && { loginHint: reconnect.accountEmail }),
        ...(access && { access }),
      });
      if (!isSameAccount()) {
        return null;
      }
      publishCalendarConnections((list) => upsertById(list, connection));
      toast.success(
        access === "readwrite"
          ? t("Tarnivex can now create meetings")
          : resolveConnectedToast(connection.accountEmail, t(calendarProviderLabel(provider))),
      );
      return connection;
    } catch (failure) {
      if (!isConnectCancelledMessage(resolveEnglishErrorMessage(failure))) {
        setActionError(resolveCalendarConnectErrorMessage(provider, failure));
      }
      return null;
    } finally {
      // A newer flow cancels this one, and is still waiting when this one ends.
      setConnecting((current) => (current === own ? null : current));
    }
  }

  /** Asks nothing first. Never rejects: answers why it failed, or null. */
  async function disconnect({ id }: CalendarConnection): Promise<string | null> {
    setDisconnectingId(id);
    try {
      await window.integrations.disconnectCalendarConnection(id);
      publishCalendarConnections((list) => list.filter((connection) => connection.id !== id));
      return null;
    } catch (failure) {
      dispatchCalendarConnectionsChanged();
      return resolveErrorMessage(failure, "Could not disconnect this calendar account");
    } finally {
      setDisconnectingId((current) => (current === id ? null : current));
    }
  }

  return {
    /** The account that is being disconnected or connected again, or the provider of a new one. */
    busyKey: disconnectingId ?? connecting?.busyKey ?? null,
    actionError,
    connect,
    disconnect,
    cancelConnect() {
      if (connecting) {
        // A flow that can't be told to end runs into its time-out.
        window.integrations.cancelCalendarConnect(connecting.provider).catch(() => {});
      }
    },
    clearActionError: () => setActionError(null),
  };
}

export function resolveCalendarConnectErrorMessage(provider: CalendarProvider, failure: unknown): string {
  const label = calendarProviderLabel(provider);
  const message = resolveEnglishErrorMessage(failure, `Could not connect ${label}`);
  return message === getUserErrorMessage("OAUTH_CODE_INVALID")
    ? t("{{label}} connection failed. Try connecting again.", { label: t(label) })
    : t(message);
}
