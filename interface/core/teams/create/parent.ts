import { useEffect } from "react";
import { useTranslation } from "../../../base/i18n";
import { useResource } from "../../../data/resource";
import { useTeams } from "../context";
import { useTeamMembers } from "../data/sections";
import { resolveTeamNavigationSeed } from "../data/seed";
import { teamCore } from "../data/team";
import {
  childLevelLabel,
  resolveHierarchyScheme,
  resolveMaxHierarchyDepth,
  resolveRootTeamId,
  resolveTeamDepth,
} from "../hierarchy";

/** The future parent of a new team. If it can't be loaded, the service decides whether the team may be created. */
export function useTeamsCreateModalParent(parentTeamId: string | null) {
  const { t } = useTranslation();
  const { teams } = useTeams();
  const { data: core } = useResource(teamCore, parentTeamId);
  const { data: members, isLoading: isLoadingMembers, refresh } = useTeamMembers(parentTeamId);
  const { team, ancestorTeams } =
    (parentTeamId && !core.team && resolveTeamNavigationSeed(parentTeamId, teams)) || core;

  const isIncomplete = members.length > 0 && members.length < (team?.memberCount ?? 0);
  useEffect(() => {
    if (isIncomplete) {
      void refresh({ force: true });
    }
  }, [isIncomplete, refresh]);

  const hasDepartments = Boolean(team && resolveRootTeamId(team, ancestorTeams));
  const maxDepth = resolveMaxHierarchyDepth(hasDepartments);
  const depth = team && resolveTeamDepth(team, null, ancestorTeams, maxDepth);
  const levelLabel = depth === null ? undefined : childLevelLabel(depth, resolveHierarchyScheme(hasDepartments));
  return {
    name: team?.name,
    members,
    isLoadingMembers,
    isDepthBlocked: depth !== null && depth >= maxDepth,
    /** What the new team is called at its level, such as "department". In lower case for use in sentences. */
    childLabel: (levelLabel?.replace(/s$/, "") ?? t("Sub Team")).toLowerCase(),
  };
}

export type CreateParent = ReturnType<typeof useTeamsCreateModalParent>;
