import { trimUrlSuffix } from "@shared/links/channel-message-link";
import { APP_LINK_ORIGIN, teamHref, withoutJoiningCall } from "@shared/links/routes";
import { API_ORIGIN, WEB_BASE_URL } from "@shared/links/web-site";
import { t } from "../base/i18n";
import { platformModifierLabel } from "../base/platform-keys";

/**
 * Put before a route to make a link for others. A web address becomes a link wherever it is pasted. The window's own
 * origin only works in this client.
 */
export const APP_SHARE_ORIGIN = API_ORIGIN || APP_LINK_ORIGIN;

const OPENABLE_PROTOCOLS = ["http:", "https:"];

export function toOpenableLinkUrl(href: string | null | undefined): string | null {
  const url = URL.parse(href?.trim() ?? "");
  return url && OPENABLE_PROTOCOLS.includes(url.protocol) ? url.href : null;
}

/** Returns whether the main process was asked to open it. It only opens addresses that it allows. */
export function openLinkExternally(href: string | null | undefined): boolean {
  const url = toOpenableLinkUrl(href);
  if (url) {
    window.open(url, "_blank", "noopener,noreferrer");
  }
  return url !== null;
}

export const isLinkOpenModifier = (event: { metaKey: boolean; ctrlKey: boolean }, mac: boolean): boolean =>
  mac ? event.metaKey : event.ctrlKey;

export const linkOpenHint = (mac: boolean): string =>
  t("{{modifier}}+click to open", { modifier: platformModifierLabel(mac) });

const WORDS = {
  invite: () => ({ label: t("Team invite"), hint: t("Join") }),
  project: () => ({ label: t("Project"), hint: t("Open") }),
  voice: () => ({ label: t("Voice channel"), hint: t("Join", { context: "call" }) }),
  message: () => ({ label: t("Message"), hint: t("Jump to message") }),
  channel: () => ({ label: t("Channel"), hint: t("Open") }),
  team: () => ({ label: t("Team"), hint: t("Open") }),
  note: () => ({ label: t("Note"), hint: t("Open") }),
  task: () => ({ label: t("Task"), hint: t("Open") }),
  app: () => ({ label: t("Tarnivex"), hint: t("Open") }),
};

interface LinkTarget {
  kind: keyof typeof WORDS;
  /** The route to open. */
  href: string;
  teamId?: string;
  channelId?: string;
  messageId?: string;
}

/** A link that points into the application itself. */
export interface TarnivexAppLink extends LinkTarget {
  label: string;
  hint: string;
  raw: string;
}

/** Links into the application are plain ASCII. So a Chinese letter ends them, too: Chinese sentences have no blanks. */
const LINK_END = /[^!-~]/;

/** Reads an app link, a plain route, or an address on the product's own web site. */
export function parseTarnivexAppLink(text: string): TarnivexAppLink | null {
  const [link = ""] = text.trim().split(LINK_END);
  const raw = trimUrlSuffix(link);
  const target = readTarget(extractPath(raw));
  return target && { ...target, ...WORDS[target.kind](), raw };
}

/** Null if there is more text than the link: where the link replaces the text, that would be lost. */
export const isStandaloneTarnivexLink = (text: string): TarnivexAppLink | null =>
  LINK_END.test(text.trim()) ? null : parseTarnivexAppLink(text);

const WEB_DOMAIN = URL.parse(WEB_BASE_URL)?.hostname.replace(/^www\./, "");

export const isTarnivexHost = (hostname: string): boolean =>
  ["localhost", "127.0.0.1", URL.parse(API_ORIGIN)?.hostname].includes(hostname) ||
  Boolean(WEB_DOMAIN && `.${hostname}`.endsWith(`.${WEB_DOMAIN}`));

/** The path with its query. Empty if the address is outside the client. */
function extractPath(address: string): string {
  if (address.startsWith("tarnivex://")) {
    return address.startsWith(APP_LINK_ORIGIN) ? address.slice(APP_LINK_ORIGIN.length) : "";
  }
  if (address.startsWith("/")) {
    return address;
  }
  const url = URL.parse(address);
  return url && isTarnivexHost(url.hostname) ? url.pathname + url.search : "";
}

function readTarget(route: string): LinkTarget | null {
  const [path = ""] = route.split("?");
  const query = new URLSearchParams(route.slice(path.length));
  const [, collection, id] = /^\/home\/(teams|tasks|projects)\/([^/]+)/.exec(path) ?? [];
  if (/^\/invite\/?$/.test(path)) {
    const code = query.get("code");
    return code ? { kind: "invite", href: withQuery("/invite", { code }) } : null;
  }
  if (collection === "teams" && id) {
    return { ...readTeamTarget(teamHref(id), query), teamId: id };
  }
  if (collection === "tasks") {
    return { kind: "task", href: `/home/tasks/${id}` };
  }
  if (collection === "projects") {
    return { kind: "project", href: withQuery(`/home/projects/${id}`, { teamId: query.get("teamId") }) };
  }
  if (path === "/home/notes") {
    return { kind: "note", href: withQuery(path, { note: query.get("note") }) };
  }
  return path.startsWith("/home") ? { kind: "app", href: withoutJoiningCall(route) } : null;
}

function readTeamTarget(page: string, query: URLSearchParams): LinkTarget {
  const [tab, project, channel, message] = ["tab", "project", "channel", "message"].map(
    (name) => query.get(name) || undefined,
  );
  if (project && query.get("section") === "projects") {
    return { kind: "project", href: withQuery(page, { tab: "work", section: "projects", project }) };
  }
  if (tab === "voice") {
    return { kind: "voice", href: withQuery(page, { tab, channel, joinCall: "1" }), channelId: channel };
  }
  if (channel) {
    const href = withQuery(page, { tab: "messages", channel, message });
    return { kind: message ? "message" : "channel", href, channelId: channel, messageId: message };
  }
  return { kind: "team", href: withQuery(page, { tab }) };
}

/** Encode the values again. Otherwise an "&" in one could add parameters such as `joinCall`. */
function withQuery(path: string, values: Record<string, string | null | undefined>): string {
  const pairs = Object.entries(values).flatMap(([name, value]) =>
    value ? `${name}=${encodeURIComponent(value)}` : [],
  );
  return pairs.length > 0 ? `${path}?${pairs.join("&")}` : path;
}
