import { pathReader } from "./path-reader";
import { APP_LINK_ORIGIN, buildTeamChannelMessageHref } from "./routes";

export interface ChannelMessageLink {
  teamId: string;
  channelId: string;
  messageId: string;
  /** The in-app route to the message. */
  href: string;
  /** The text as it was given. */
  raw: string;
}

/** What a sentence puts after a link. */
export const TRAILING_URL_PUNCTUATION = /[.,)\]}>]+$/;

export const trimUrlSuffix = (raw: string): string => raw.replace(TRAILING_URL_PUNCTUATION, "");

/** Reads an app link, a web address of any host or a bare path that names one message of a channel. */
export function parseChannelMessageLink(raw: string): ChannelMessageLink | null {
  const address = trimUrlSuffix(raw.trim());
  // A parser would take the words after a link for a part of it.
  return /\s/.test(address) ? null : parsePathMessageLink(readPath(address), raw);
}

/** The link that a whole text consists of. Punctuation may follow it. */
export const isStandaloneChannelMessageLink = (text: string): ChannelMessageLink | null =>
  parseChannelMessageLink(text.trim());

function readPath(address: string): string {
  if (address.startsWith("tarnivex://")) {
    return address.startsWith(APP_LINK_ORIGIN) ? address.slice(APP_LINK_ORIGIN.length) : "";
  }
  if (!URL.canParse(address)) {
    return address;
  }
  const { pathname, search } = new URL(address);
  return pathname + search;
}

const readTeamPage = pathReader("/home/teams/*");
const readMessagePath = pathReader("/teams/*/channels/*/messages/*");

export function parsePathMessageLink(pathAndQuery: string, raw: string): ChannelMessageLink | null {
  const [pageTeamId] = readTeamPage(pathAndQuery) ?? [];
  if (pageTeamId) {
    const query = pathAndQuery.indexOf("?");
    return parseQueryMessageLink(pageTeamId, query < 0 ? "" : pathAndQuery.slice(query), raw);
  }
  const [teamId, channelId, messageId] = readMessagePath(pathAndQuery) ?? [];
  return toLink(teamId, channelId, messageId, raw);
}

export function parseQueryMessageLink(teamId: string, search: string, raw: string): ChannelMessageLink | null {
  const query = new URLSearchParams(search);
  return toLink(teamId, query.get("channel"), query.get("message"), raw);
}

function toLink(
  teamId: string | undefined,
  channelId: string | null | undefined,
  messageId: string | null | undefined,
  raw: string,
): ChannelMessageLink | null {
  return teamId && channelId && messageId
    ? { teamId, channelId, messageId, href: buildTeamChannelMessageHref(teamId, channelId, messageId), raw }
    : null;
}
