import { APP_LINK_ORIGIN, buildTeamChannelMessageHref } from "@shared/links/routes";
import { API_ORIGIN } from "@shared/links/web-site";

/** What a route is put behind to be copied. The window's own origin would mean nothing to anybody else. */
export const APP_SHARE_ORIGIN = API_ORIGIN || APP_LINK_ORIGIN;

export const buildMessageShareLink = (teamId: string, channelId: string, messageId: string): string =>
  APP_SHARE_ORIGIN + buildTeamChannelMessageHref(teamId, channelId, messageId);
