import { externalAttachmentProviderLabel } from "@shared/productivity/task-links";
import { readCodeCallback } from "../../auth/callback-link";
import { readInstallationCallback, readTokenCallback } from "./callback-url";
import { createConnectFlow } from "./connect-flow";

const pageOf = (host: string, path: string) => (address: string) => {
  const url = URL.canParse(address) ? new URL(address) : null;
  return url?.protocol === "https:" && url.host === host && url.pathname.startsWith(path);
};

const readCallback = readCodeCallback;

/** Google and Microsoft ask for consent on their sign-in pages, which are allowed by default. */
export const CLOUD_PROVIDER_FLOWS = {
  google_drive: createConnectFlow("google_drive", {
    label: externalAttachmentProviderLabel("google_drive"),
    readCallback,
  }),
  onedrive: createConnectFlow("onedrive", { label: externalAttachmentProviderLabel("onedrive"), readCallback }),
  dropbox: createConnectFlow("dropbox", {
    label: externalAttachmentProviderLabel("dropbox"),
    readCallback,
    isAllowedUrl: pageOf("www.dropbox.com", "/oauth2/authorize"),
  }),
};

export const CALENDAR_PROVIDER_FLOWS = {
  google_calendar: createConnectFlow("google_calendar", { label: "Google Calendar", readCallback }),
  microsoft_calendar: createConnectFlow("microsoft_calendar", { label: "Microsoft Calendar", readCallback }),
};

/** Each tool has one flow for teams and personal accounts together, so only one connection can be made at a time. */
export const TOOL_FLOWS = {
  github: createConnectFlow("github", {
    label: "GitHub",
    readCallback: readInstallationCallback,
    isAllowedUrl: pageOf("github.com", "/apps/"),
  }),
  slack: createConnectFlow("slack", {
    label: "Slack",
    readCallback,
    isAllowedUrl: pageOf("slack.com", "/oauth/"),
  }),
  figma: createConnectFlow("figma", {
    label: "Figma",
    readCallback,
    isAllowedUrl: pageOf("www.figma.com", "/oauth"),
  }),
  notion: createConnectFlow("notion", {
    label: "Notion",
    readCallback,
    isAllowedUrl: pageOf("api.notion.com", "/v1/oauth/authorize"),
  }),
  trello: createConnectFlow("trello", {
    label: "Trello",
    readCallback: readTokenCallback,
    isAllowedUrl: pageOf("trello.com", "/1/authorize"),
    schemeOnly: true,
  }),
  asana: createConnectFlow("asana", {
    label: "Asana",
    readCallback,
    isAllowedUrl: pageOf("app.asana.com", "/-/oauth_authorize"),
  }),
};
