import { emptyTeamGuestGrants, guestGrantsAreNonEmpty, type TeamGuestGrants } from "@shared/teams/members";
import { useMemo } from "react";
import { t, useTranslation } from "../../base/i18n";
import { useProjectList } from "../../core/projects/store";
import { filterMessageChannels } from "../../core/teams/channels/kinds";
import { useTeamChannels } from "../../core/teams/data/sections";
import { teamCore } from "../../core/teams/data/team";
import { useResource } from "../../data/resource";
import { useTasksRefresh } from "../../tasks/store/use-tasks-refresh";

export const createDefaultGuestGrants = (): TeamGuestGrants => emptyTeamGuestGrants("comment");

export const validateGuestGrants = (grants: TeamGuestGrants): string | null =>
  guestGrantsAreNonEmpty(grants) ? null : t("Choose at least one channel, task, or project for this guest.");

/** What a guest can be given access to in a team. */
export function useGuestGrantOptions(teamId: string) {
  const { t } = useTranslation();
  const core = useResource(teamCore, teamId);
  const { team } = core.data;
  const channels = useTeamChannels(teamId);
  const projects = useProjectList(team && { teamId, lifeContext: team.lifeContext });
  const tasks = useTasksRefresh({
    enabled: team !== null,
    scope: {
      kind: "team",
      teamId,
      teamName: team?.name ?? "",
      lifeContext: team?.lifeContext ?? "business",
      callerRole: team?.callerRole ?? "member",
      members: [],
      channels: [],
    },
    remoteFilterSpec: {},
    archived: false,
  });
  const options = useMemo(
    () => ({
      channelIds: filterMessageChannels(channels.data).map(({ id, name }) => ({ value: id, label: `#${name}` })),
      projectIds: projects.projects.map(({ id, title }) => ({ value: id, label: title || t("Untitled project") })),
      taskIds: tasks.tasks.map(({ id, title }) => ({ value: id, label: title || t("Untitled task") })),
    }),
    [channels.data, projects.projects, tasks.tasks, t],
  );
  const failed = [core, channels, projects].filter(({ isUnavailable }) => isUnavailable);
  return {
    options,
    hasLoaded: { channelIds: channels.hasLoaded, projectIds: projects.hasLoaded, taskIds: tasks.hasList },
    loadError: failed[0]?.error ?? (tasks.hasList ? null : tasks.error),
    retry: () => Promise.all([...failed, ...(tasks.hasList ? [] : [tasks.list])].map(({ refresh }) => refresh())),
  };
}
