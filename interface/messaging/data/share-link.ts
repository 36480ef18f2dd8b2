import { APP_LINK_ORIGIN, buildTeamChannelMessageHref } from "@shared/links/routes";
import { API_ORIGIN } from "@shared/links/web-site";

/** Put before a route to make a link for others. The window's own origin only works in this client. */
export const APP_SHARE_ORIGIN = API_ORIGIN || APP_LINK_ORIGIN;

export const buildMessageShareLink = (teamId: string, channelId: string, messageId: string): string =>
  APP_SHARE_ORIGIN + buildTeamChannelMessageHref(teamId, channelId, messageId);
