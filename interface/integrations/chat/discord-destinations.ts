import type { DiscordDestination, DiscordDestinationsResponse } from "@shared/integrations/chat-destinations";
import { createTeamResource, useIntegration } from "../kit/resource";

export const NO_DESTINATIONS = { destinations: [], limit: 5, availableEvents: [] };

export const discordDestinations = createTeamResource<DiscordDestinationsResponse>({
  initial: NO_DESTINATIONS,
  read: (teamId) => window.discord.list(teamId),
});

/** Without a team, nothing is loaded. */
export function useDiscordDestinations(teamId: string | null | undefined) {
  const { value, ...status } = useIntegration(discordDestinations, teamId ?? null);
  return { ...value, ...status };
}

type Named = Pick<DiscordDestination, "name" | "channelName">;

/** Works for Slack too. */
export const chatChannelLabel = ({ name, channelName }: Named): string =>
  channelName ? channelName.replace(/^#*/, "#") : name;

export function discordDestinationLabel(destination: Named): string {
  const channel = chatChannelLabel(destination);
  return channel === destination.name ? channel : `${channel} · ${destination.name}`;
}
