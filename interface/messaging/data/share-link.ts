import { buildTeamChannelMessageHref } from "@shared/links/routes";
import { APP_SHARE_ORIGIN } from "../../app/links";

export const buildMessageShareLink = (teamId: string, channelId: string, messageId: string): string =>
  APP_SHARE_ORIGIN + buildTeamChannelMessageHref(teamId, channelId, messageId);
