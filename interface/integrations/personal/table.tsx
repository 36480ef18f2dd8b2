import { msg } from "@shared/i18n/msg";
import type { ComponentType, ReactNode } from "react";
import { isConnectivityUserMessage } from "../../base/error-messages";
import { RdIcon } from "../../kit/rd-icon";
import { useCalendarConnections } from "../calendars/connections";
import { ConnectedCalendarsSettings } from "../calendars/settings";
import { FigmaIcon } from "../figma/mark";
import { FigmaSection } from "../figma/sections";
import { useFigmaSources, useFigmaStatus } from "../figma/status";
import { type SummaryState, summarizeCalendars, summarizePersonalFigma } from "../summaries";
import { personalSyncIntegration } from "../sync/section";
import { SYNC_TOOLS } from "../sync/tools";

export interface PersonalIntegration {
  /** Used in the address. */
  id: string;
  /** In English, like the description. */
  name: string;
  description: string;
  icon: ReactNode;
  useSummary: () => SummaryState;
  Section: ComponentType;
}

export const PERSONAL_INTEGRATIONS: readonly PersonalIntegration[] = [
  {
    id: "calendars",
    name: msg("Calendars"),
    description: msg("Bring events from your Google and Microsoft calendars into Tarnivex."),
    icon: <RdIcon name="calendar" size="sm" />,
    useSummary() {
      const { connections, isLoading, isUnavailable, error } = useCalendarConnections();
      const failed = isUnavailable && !isConnectivityUserMessage(error);
      return { loading: isLoading, summary: summarizeCalendars(connections, failed) };
    },
    Section: ConnectedCalendarsSettings,
  },
  {
    id: "figma",
    name: msg("Figma"),
    description: msg("Attach Figma files and frames to tasks and projects, and preview Figma links in notes."),
    icon: <FigmaIcon size={14} />,
    useSummary() {
      const status = useFigmaStatus();
      const { sources } = useFigmaSources(status.connection !== null);
      return { loading: status.isLoading, summary: summarizePersonalFigma({ ...status, sourceCount: sources.length }) };
    },
    Section: FigmaSection,
  },
  ...SYNC_TOOLS.map(personalSyncIntegration),
];
