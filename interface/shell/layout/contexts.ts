import type { CompanyActivityListResponse } from "@shared/company/activity";
import type { OrgMembership, OrgPolicy } from "@shared/company/organisation";
import { teamDetailHref } from "@shared/links/routes";
import type { JoinTeamCallResponse, TeamCallMode } from "@shared/teams/calls";
import type { Team } from "@shared/teams/teams";
import { use } from "react";
import { useLocation } from "react-router";
import { provided } from "../../base/provided";
import type { ClickStats, RecentEntry } from "../../inbox/palette/memory";

interface CompanyContextValue {
  rootTeamId: string | null;
  company: Team | null;
  companies: readonly Team[];
  /** Those directly under the company. */
  departments: readonly Team[];
  memberships: readonly OrgMembership[];
  policy: OrgPolicy | null;
  activity: CompanyActivityListResponse | null;
  isLoading: boolean;
  isRefreshing: boolean;
  error: string | null;
  setPreferredRootTeamId: (id: string) => void;
  refresh: (options?: { force?: boolean }) => Promise<void>;
}

export const [CompanyContext, useCompany] = provided<CompanyContextValue>("useCompany", "CompanyProvider");
export const useOptionalCompany = (): CompanyContextValue | null => use(CompanyContext);

interface CallSessionValue {
  session: JoinTeamCallResponse | null;
  sessionTeamId: string | null;
  channelName: string;
  isConnecting: boolean;
  participantCount: number;
  setParticipantCount: (count: number) => void;
  voiceChatOpen: boolean;
  toggleVoiceChat: () => void;
  isDeafened: boolean;
  toggleDeafen: () => void;
  startCall: (teamId: string, channelId: string, label: string, mode?: TeamCallMode) => Promise<void>;
  joinActiveCall: (teamId: string, callId: string, label: string) => Promise<void>;
  leaveCall: () => Promise<void>;
  disconnectAsLastParticipant: () => Promise<void>;
  endCallForEveryone: () => Promise<void>;
  onUnexpectedDisconnect: () => void;
}

export const [CallSessionContext, useCallSession] = provided<CallSessionValue>("useCallSession", "CallSessionProvider");

/** The way back to the running call. */
export function useCallReturnHref(): string | null {
  const { session, sessionTeamId } = use(CallSessionContext) ?? {};
  return session && sessionTeamId
    ? teamDetailHref(sessionTeamId, { tab: "voice", channel: session.call.channelId })
    : null;
}

export function useIsViewingCall(): boolean {
  const teamId = use(CallSessionContext)?.sessionTeamId;
  const { pathname, search } = useLocation();
  return !!teamId && pathname === teamDetailHref(teamId) && new URLSearchParams(search).get("tab") === "voice";
}

interface CommandPaletteValue {
  open: boolean;
  setOpen: (open: boolean) => void;
  toggle: () => void;
  recents: readonly RecentEntry[];
  pushRecent: (entry: RecentEntry) => void;
  clickStats: ClickStats;
  recordClick: (id: string) => void;
}

export const [CommandPaletteContext, useCommandPalette] = provided<CommandPaletteValue>(
  "useCommandPalette",
  "CommandPaletteProvider",
);
export const useOptionalCommandPalette = (): CommandPaletteValue | null => use(CommandPaletteContext);
