/*
 * Keeps the Slack connection and channels of a team in one cached resource, and hands them to
 * components merged with the state of loading.
 */
import type { SlackStatusResponse } from "@shared/integrations/chat-destinations";
import { createTeamResource, useIntegration } from "../kit/resource";
import { NO_DESTINATIONS } from "./discord-destinations";

export const slackStatus = createTeamResource<SlackStatusResponse>({
  initial: { connection: null, ...NO_DESTINATIONS },
  read: (teamId) => window.slack.getStatus(teamId),
});

/**
 * The loading state is spread last, so it wins over a field of the same name in the value.
 */
export function useSlackStatus(teamId: string) {
  const { value, ...status } = useIntegration(slackStatus, teamId);
  return { ...value, ...status };
}
