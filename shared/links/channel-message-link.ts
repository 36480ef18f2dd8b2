import { pathReader } from "./path-reader";
import { APP_LINK_ORIGIN, buildTeamChannelMessageHref } from "./routes";

export interface ChannelMessageLink {
  teamId: string;
  channelId: string;
  messageId: string;
  /** The route of the message in the app. */
  href: string;
  /** The original text. */
  raw: string;
}

/**
 * Leaves out what belongs to the sentence around a link: signs at the end, and closing brackets that the link doesn't
 * open. Not in one regular expression, which takes seconds for a long row of dots in the middle of a text.
 */
export function trimUrlSuffix(raw: string): string {
  let unopened = raw.split(/[)\]}>]/).length - raw.split(/[([{<]/).length;
  let end = raw.length;
  while (/[.,;:!?]/.test(raw.charAt(end - 1)) || (/[)\]}>]/.test(raw.charAt(end - 1)) && unopened-- > 0)) {
    end -= 1;
  }
  return raw.slice(0, end);
}

/** Reads a link to a channel message: an app link, a web address with any host, or just a path. */
export function parseChannelMessageLink(raw: string): ChannelMessageLink | null {
  const address = trimUrlSuffix(raw.trim());
  // The URL parser would include words that follow the link.
  return /\s/.test(address) ? null : parsePathMessageLink(readPath(address), raw);
}

/** Returns the link if the text contains nothing else, apart from punctuation at the end. */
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
