import type { Protocol } from "devtools-protocol";
import type { OnHeadersReceivedListenerDetails } from "electron";
import type { passHeaders } from "../session";
import { readInterfaceFile } from "./interface-files";
import type { Page } from "./page";

/** The interface lives at an address of its own, so that what it stores is found again at the next start. */
export const INTERFACE_HOST = "tarnivex.localhost";
export const INTERFACE_ORIGIN = `http://${INTERFACE_HOST}`;

type ResourceType = OnHeadersReceivedListenerDetails["resourceType"];

const RESOURCE_TYPES: Partial<Record<Protocol.Network.ResourceType, ResourceType>> = {
  Stylesheet: "stylesheet",
  Script: "script",
  Image: "image",
  Font: "font",
  Media: "media",
  XHR: "xhr",
  Fetch: "xhr",
};

interface RequestRules {
  /** Where the interface's files lie. */
  folder: () => string | null;
  /** Whether the page may leave for the document at this address. */
  mayLeave: (url: string) => boolean;
  mayRedirect: (url: string) => boolean;
  /** The headers with which a response reaches the page; null when it may not. */
  passHeaders: typeof passHeaders;
}

const writeHeaders = (headers: Record<string, string | string[]>): Protocol.Fetch.HeaderEntry[] =>
  Object.entries(headers).flatMap(([name, values]) => [values].flat().map((value) => ({ name, value })));

function readHeaders(entries: Protocol.Fetch.HeaderEntry[]): Record<string, string[]> {
  const headers: Record<string, string[]> = {};
  for (const { name, value } of entries) {
    headers[name] = [...(headers[name] ?? []), value];
  }
  return headers;
}

function readResourceType(resource: Protocol.Network.ResourceType, isMainFrame: boolean): ResourceType {
  if (resource === "Document") {
    return isMainFrame ? "mainFrame" : "subFrame";
  }
  return RESOURCE_TYPES[resource] ?? "other";
}

/** Answers what the page asks of its own origin, and lets the main process see documents from elsewhere. */
export async function answerRequests(page: Page, rules: RequestRules): Promise<void> {
  async function answer(paused: Protocol.Fetch.requestPausedPayload): Promise<void> {
    const { requestId, request, frameId, resourceType, responseStatusCode } = paused;
    const { url, method } = request;
    const isMainFrame = resourceType === "Document" && frameId === page.target;

    /** The response with the headers that the main process lets pass. */
    async function respond(responseCode: number, found: Record<string, string[]>, body?: Buffer): Promise<void> {
      const headers = await rules.passHeaders({
        url,
        method,
        resourceType: readResourceType(resourceType, isMainFrame),
        statusCode: responseCode,
        responseHeaders: found,
      });
      const response = { requestId, responseCode, responseHeaders: writeHeaders(headers ?? {}) };
      if (!headers) {
        await refuse();
      } else if (body) {
        await page.send("Fetch.fulfillRequest", { ...response, body: body.toString("base64") });
      } else {
        await page.send("Fetch.continueResponse", response);
      }
    }
    const refuse = () => page.send("Fetch.failRequest", { requestId, errorReason: "Aborted" });

    if (responseStatusCode !== undefined) {
      const next = paused.responseHeaders?.find(({ name }) => name.toLowerCase() === "location")?.value;
      if (isMainFrame && next && !rules.mayRedirect(new URL(next, url).href)) {
        await refuse();
        return;
      }
      await respond(responseStatusCode, readHeaders(paused.responseHeaders ?? []));
    } else if (isMainFrame && !rules.mayLeave(url)) {
      await refuse();
    } else if (url.startsWith(`${INTERFACE_ORIGIN}/`)) {
      const folder = rules.folder();
      const file = folder && (await readInterfaceFile(folder, url));
      // Only a browser asks for an icon that no page has named, and reports its absence as the page's error.
      const missing = url === `${INTERFACE_ORIGIN}/favicon.ico` ? 204 : 404;
      await (file ? respond(200, { "Content-Type": [file.type] }, file.body) : respond(missing, {}, Buffer.alloc(0)));
    } else {
      await page.send("Fetch.continueRequest", { requestId, interceptResponse: true });
    }
  }

  page.on("Fetch.requestPaused", (paused) => {
    // The page may have gone, and its requests with it.
    answer(paused).catch(() => {});
  });
  await page.send("Fetch.enable", {
    patterns: [{ urlPattern: `${INTERFACE_ORIGIN}/*` }, { urlPattern: "*", resourceType: "Document" }],
  });
}
