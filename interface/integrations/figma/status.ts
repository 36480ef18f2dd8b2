import {
  FIGMA_SAVED_SOURCE_MAX,
  type FigmaBrowseProject,
  type FigmaConnection,
  type FigmaSavedSource,
  type FigmaSourcesResponse,
  type FigmaStatusResponse,
  type FigmaTeamConnectionStatusResponse,
} from "@shared/integrations/figma";
import { createResource } from "../../data/resource";
import { createPersonalResource, createTeamResource, useIntegration } from "../kit/resource";
import { isFigmaConnectionError } from "./links";

const NO_SOURCES = { sources: [], limit: FIGMA_SAVED_SOURCE_MAX };

export const figmaStatus = createPersonalResource<FigmaStatusResponse>({
  initial: { connection: null },
  read: () => window.figma.getStatus(),
});

const figmaSources = createPersonalResource<FigmaSourcesResponse>({
  initial: NO_SOURCES,
  read: () => window.figma.listSources(),
});

export const figmaTeamStatus = createTeamResource<FigmaTeamConnectionStatusResponse>({
  initial: { connection: null, ...NO_SOURCES },
  read: (teamId) => window.figma.teamGetStatus(teamId),
});

interface FigmaSourceKey {
  sourceId: string;
  /** Null for the user's own sources. */
  teamId: string | null;
}

/** The projects of each source. Null until they are known. */
export const figmaProjects = createResource<FigmaSourceKey, { projects: readonly FigmaBrowseProject[] } | null>({
  keyOf: ({ sourceId, teamId }) => `${teamId ?? "me"}:${sourceId}`,
  teamOf: ({ teamId }) => teamId,
  initial: null,
  read: ({ sourceId, teamId }) =>
    teamId ? window.figma.teamListSourceProjects(teamId, sourceId) : window.figma.listSourceProjects(sourceId),
});

/** For another Figma account, which may see other projects. */
export function forgetFigmaProjects() {
  figmaProjects.commit(() => null);
  figmaProjects.outdate();
}

export function useFigmaStatus() {
  const { value, ...status } = useIntegration(figmaStatus, "me");
  return { ...value, ...status };
}

export function useFigmaSources(enabled = true) {
  const { value, ...status } = useIntegration(figmaSources, enabled ? "me" : null);
  return { ...value, ...status };
}

export function useFigmaTeamStatus(teamId: string | null) {
  const { value, ...status } = useIntegration(figmaTeamStatus, teamId);
  return { ...value, ...status };
}

/** Without a team, these are the user's own sources. `change` has to tolerate a list that already contains it. */
export function publishSources(teamId: string | null, change: (sources: FigmaSavedSource[]) => FigmaSavedSource[]) {
  const changed = <Value extends FigmaSourcesResponse>(value: Value) => ({ ...value, sources: change(value.sources) });
  if (teamId) {
    figmaTeamStatus.commit(changed, teamId);
  } else {
    figmaSources.commit(changed);
  }
}

export const publishSourcesStale = (teamId: string | null): void =>
  teamId ? figmaTeamStatus.outdate(teamId) : figmaSources.outdate();

/**
 * Reloads the accounts if an error says that one has expired or is gone. The service decides whether it uses the user's
 * or the team's.
 */
export function reloadFigmaAccountsAfter(code: string, teamId: string | null): void {
  if (isFigmaConnectionError(code)) {
    figmaStatus.outdate();
    if (teamId) {
      figmaTeamStatus.outdate(teamId);
    }
  }
}

export const figmaNeedsReconnect = (connection: FigmaConnection | null): boolean =>
  connection?.health === "reauth_required";

export const figmaHandleLabel = ({ handle }: FigmaConnection): string => handle.trim().replace(/^@?/, "@");
