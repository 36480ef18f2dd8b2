/*
 * Works out from the user's and the team's Figma accounts whether the picker has to wait, show a
 * notice or list sources. A hook gathers both accounts and passes them to a pure function, which
 * merges their sources into one list. That list is split by owner again for display. Error codes
 * that turn up later, while browsing, are mapped to the few issues the picker treats in their own
 * way.
 */
import { msg } from "@shared/i18n/msg";
import type { FigmaConnection, FigmaSavedSource } from "@shared/integrations/figma";
import { teamDetailHref } from "@shared/links/routes";
import { FIGMA_SETTINGS_HREF } from "../../../integrations/figma/links";
import { useFigmaSources, useFigmaStatus, useFigmaTeamStatus } from "../../../integrations/figma/status";

export interface FigmaPickerSource {
  /** Unique among all sources. */
  key: string;
  source: FigmaSavedSource;
  /** Null for the user's own sources. */
  teamId: string | null;
}

export type FigmaNoticeKind = "not-connected" | "reauth" | "no-sources";

/**
 * The ready state holds at least one source by its type, so the browser can fall back to the first
 * without a check.
 */
type FigmaPickerState =
  | { kind: "loading" }
  | { kind: FigmaNoticeKind }
  | { kind: "ready"; sources: readonly [FigmaPickerSource, ...FigmaPickerSource[]] };

interface Account {
  health: FigmaConnection["health"] | undefined;
  sources: readonly FigmaSavedSource[];
}

/**
 * One active account is enough, whoever owns it. Without one, reauth_required on either side wins
 * over not-connected. Sources are counted only after that, so no-sources implies an account that
 * works.
 */
export function resolveFigmaPickerState(personal: Account, team: (Account & { id: string }) | null): FigmaPickerState {
  const healths = [personal.health, team?.health];
  if (!healths.includes("active")) {
    return { kind: healths.includes("reauth_required") ? "reauth" : "not-connected" };
  }
  // The prefix keeps keys apart when both accounts hold a source with the same id: s1 becomes
  // me:s1 for the user and t1:s1 for team t1.
  const owned = (teamId: string | null) => (source: FigmaSavedSource) => ({
    key: `${teamId ?? "me"}:${source.id}`,
    source,
    teamId,
  });
  // The team's sources are always listed. The service decides which account is used to read them.
  const [first, ...others] = [
    ...(personal.health === "active" ? personal.sources.map(owned(null)) : []),
    ...(team ? team.sources.map(owned(team.id)) : []),
  ];
  return first ? { kind: "ready", sources: [first, ...others] } : { kind: "no-sources" };
}

export function useFigmaPickerState(teamId: string | null): { state: FigmaPickerState; settingsHref: string } {
  const status = useFigmaStatus();
  const health = status.data?.connection?.health;
  // The flag stays false until the user's own account is known to be active. The team's sources
  // need no such step, as they come with its status.
  const sources = useFigmaSources(health === "active");
  const team = useFigmaTeamStatus(teamId);
  // One pending request is enough for loading, so no notice flashes up before the other account is
  // known. The settings link points to the team only if there is one and the user's own account is
  // not active.
  return {
    state: [status, sources, team].some(({ isLoading }) => isLoading)
      ? { kind: "loading" }
      : resolveFigmaPickerState(
          { health, sources: sources.data?.sources ?? [] },
          teamId ? { id: teamId, health: team.data?.connection?.health, sources: team.data?.sources ?? [] } : null,
        ),
    settingsHref:
      teamId && health !== "active"
        ? teamDetailHref(teamId, { settings: "integrations", integration: "figma" })
        : FIGMA_SETTINGS_HREF,
  };
}

/**
 * A group without sources is dropped. The labels are passed through t only where they are
 * rendered.
 */
export const figmaPickerGroups = (sources: readonly FigmaPickerSource[]) =>
  [
    { label: msg("Yours"), sources: sources.filter(({ teamId }) => teamId === null) },
    { label: msg("Team"), sources: sources.filter(({ teamId }) => teamId !== null) },
  ].filter((group) => group.sources.length > 0);

type FigmaBrowseIssue = "not-connected" | "reauth" | "source-inaccessible" | "source-missing";

const ISSUES: Readonly<Record<string, FigmaBrowseIssue>> = {
  FIGMA_NOT_CONNECTED: "not-connected",
  FIGMA_REAUTH_REQUIRED: "reauth",
  FIGMA_SOURCE_NOT_ACCESSIBLE: "source-inaccessible",
  FIGMA_SOURCE_NOT_FOUND: "source-missing",
};

/**
 * A null code and a code without an entry both give null, and the picker then offers a plain
 * retry.
 */
export const figmaBrowseIssue = (code: string | null): FigmaBrowseIssue | null => ISSUES[code ?? ""] ?? null;
