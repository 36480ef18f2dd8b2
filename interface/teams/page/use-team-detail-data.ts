/*
 * Gathers the data of one team's page from several resources. The team comes first, and its role
 * unlocks the sections by turning their key from null into the team's id. Invitations and the
 * parent's members also wait for the members tab or the invite dialog. Polling and change events
 * keep the data current. The sections are memoized as one object, so a render without new data
 * doesn't redraw their readers.
 */
import { canInvite } from "@shared/teams/roles";
import type { Team } from "@shared/teams/teams";
import { useEffect, useEffectEvent, useLayoutEffect, useMemo, useState } from "react";
import { t } from "../../base/i18n";
import { teamInvitations } from "../../core/teams/data/invitations";
import { teamOperations } from "../../core/teams/data/operations";
import { invalidateTeamDetailCache } from "../../core/teams/data/section";
import { useTeamChannels, useTeamMembers, useTeamRoles } from "../../core/teams/data/sections";
import { resolveTeamNavigationSeed } from "../../core/teams/data/seed";
import { teamCore, teamSubGroups } from "../../core/teams/data/team";
import type { TeamDetailTab } from "../../core/teams/tabs";
import { forgetDeletedTeam } from "../../data/client-caches";
import { onTeamsDataChanged } from "../../data/data-events";
import { ACTIVE_MESSAGE_POLL_MS, useDocumentPolling, useStaleFallbackPolling } from "../../data/polling";
import { useResource } from "../../data/resource";
import { resolveTeamLoadError } from "./load-error";

export type TeamDetailData = ReturnType<typeof useTeamDetailData>;

/** Loads everything that a team's page shows. For another team, it has to be mounted anew. */
export function useTeamDetailData(
  teamId: string,
  listedTeams: readonly Team[],
  { activeTab, isInviting }: { activeTab: TeamDetailTab; isInviting: boolean },
) {
  const core = useResource(teamCore, teamId);
  // A team that has become unavailable doesn't count, so the page falls back to the seed from the
  // list if there is one.
  const hasCore = core.hasLoaded && !core.isUnavailable;
  const seed = useMemo(
    () => (hasCore ? undefined : resolveTeamNavigationSeed(teamId, listedTeams)),
    [hasCore, teamId, listedTeams],
  );
  const { team, ancestorTeams, goneMessage } = seed ?? core.data;
  const droppedFromList = useListWatch(teamId, listedTeams);

  // Only load the sections once it is known that the user is a member.
  const role = core.data.team?.callerRole;
  // The role is read from the loaded team and not from the seed, so a listed team alone doesn't
  // start these requests.
  const sectionKey = role ? teamId : null;
  const members = useTeamMembers(sectionKey);
  const channels = useTeamChannels(sectionKey);
  const roles = useTeamRoles(sectionKey);
  const subGroups = useResource(teamSubGroups, sectionKey);
  const overview = [core, members, channels, roles, subGroups];

  const isOnMembers = activeTab === "members";
  // The hook is the first operand so that it runs on every render. Once wanted, the invitations
  // stay loaded after the tab or dialog is left, unless the role loses the right to invite.
  const wantsInvitations = useOnceTrue(isOnMembers || isInviting) && canInvite(role);
  const invitations = useResource(teamInvitations, wantsInvitations ? teamId : null);
  // Null for a team without a parent, which loads nothing.
  const parentMembers = useTeamMembers((useOnceTrue(isOnMembers) && role && team?.parentTeamId) || null);
  // Empty until the team's own members are known. Otherwise everyone in the parent would be
  // offered, even those who are already in the team.
  const directAddCandidates = useMemo(() => {
    const inTeam = new Set(members.data.map(({ userId }) => userId));
    return inTeam.size > 0 ? parentMembers.data.filter(({ userId }) => !inTeam.has(userId)) : [];
  }, [members.data, parentMembers.data]);

  const memberCount = core.data.team?.memberCount;
  // The team's own count reveals a list that is out of date: with a count of 5 and 4 loaded
  // members, the list is renewed.
  const areMembersStale = members.hasLoaded && memberCount !== undefined && memberCount !== members.data.length;
  const renewMembers = () =>
    Promise.all([members, parentMembers].map(({ refresh }) => refresh({ force: true, quiet: true })));
  useDocumentPolling(
    () => document.visibilityState === "visible" && (isOnMembers || areMembersStale) && renewMembers(),
    ACTIVE_MESSAGE_POLL_MS,
    sectionKey !== null,
  );
  // An effect event sees the latest values without being a dependency, so the effect runs when the
  // team is reloaded and not whenever the members change. A reload that is already running isn't
  // repeated.
  const catchUpWithCount = useEffectEvent(() => areMembersStale && !members.isRefreshing && renewMembers());
  // biome-ignore lint/correctness/useExhaustiveDependencies: the reloaded team may have another number of members
  useEffect(() => void catchUpWithCount(), [core.data]);
  useStaleFallbackPolling(() => Promise.all(overview.map(({ refresh }) => refresh())));

  const hasLoaded = members.hasLoaded && channels.hasLoaded && roles.hasLoaded;
  const isHydrating = !members.hasLoaded;
  const sections = useMemo(
    () => ({
      ancestorTeams,
      subGroups: subGroups.data,
      members: members.data,
      channels: channels.data,
      customRoles: roles.data,
      invitations: invitations.data,
      directAddCandidates,
      hasLoaded,
      isHydrating,
    }),
    [
      ancestorTeams,
      subGroups.data,
      members.data,
      channels.data,
      roles.data,
      invitations.data,
      directAddCandidates,
      hasLoaded,
      isHydrating,
    ],
  );

  return {
    team,
    sections,
    operations: useMemo(() => teamOperations(teamId), [teamId]),
    // Don't report errors of sub-teams if older ones can be shown.
    error: resolveTeamLoadError(core, [
      members,
      channels,
      ...(subGroups.isUnavailable ? [subGroups] : []),
      invitations,
      roles,
    ]),
    teamGoneMessage: goneMessage ? t(goneMessage) : null,
    droppedFromList,
    isLoading: core.isLoading,
    isRefreshing: core.isRefreshing || overview.some(({ isLoading }) => isLoading),
    // Invalidates the team's whole cache rather than only the resource that failed.
    retryLoad: () => invalidateTeamDetailCache(teamId),
  };
}

/** Whether the team has disappeared from the user's list. A team that was never in it is a public team. */
function useListWatch(teamId: string, listedTeams: readonly Team[]): boolean {
  const listed = listedTeams.find(({ id }) => id === teamId);
  const wasListed = useOnceTrue(listed !== undefined);
  const [isDeleted, setDeleted] = useState(false);
  useEffect(
    () =>
      onTeamsDataChanged((change) => {
        // Deletions of other teams arrive here too and are ignored.
        if (change?.deleted && change.teamId === teamId) {
          setDeleted(true);
        }
      }),
    [teamId],
  );

  // The user has joined the team elsewhere. Drop the data that was loaded before.
  useLayoutEffect(() => {
    // A cached team that already has a role is left alone.
    const held = teamCore.peek(teamId)?.team;
    if (listed?.callerRole && held && !held.callerRole) {
      forgetDeletedTeam(teamId);
    }
  }, [teamId, listed]);

  // A deletion is final. A team that is only missing from the list stops counting as dropped when
  // it is listed again.
  return isDeleted || (wasListed && !listed);
}

/**
 * Stays true once `holds` has been true, until the component is unmounted.
 */
function useOnceTrue(holds: boolean): boolean {
  const [hasHeld, setHeld] = useState(holds);
  // Setting state while rendering is allowed here because the condition turns false right after
  // it, which prevents a loop.
  if (holds && !hasHeld) {
    setHeld(true);
  }
  return holds || hasHeld;
}
