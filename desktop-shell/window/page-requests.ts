import type { Protocol } from "devtools-protocol";
import type { OnHeadersReceivedListenerDetails } from "electron";
import { WINDOW_PATH } from "../messages";
import { answerFromClient, INTERFACE_ORIGIN, toClientAddress } from "../protocol";
import type { passHeaders } from "../session";
import type { Page } from "./page";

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
  /** Whether the page may open this document. */
  mayLeave: (url: string) => boolean;
  mayRedirect: (url: string) => boolean;
  mayOpen: (url: string, name: string, features: string) => boolean;
  /** Returns the headers for the page, or null if the response is blocked. */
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

/** Lets the main process answer requests for the interface, and check documents from other addresses. */
export async function answerRequests(page: Page, rules: RequestRules): Promise<void> {
  async function answer(paused: Protocol.Fetch.requestPausedPayload): Promise<void> {
    const { requestId, request, frameId, resourceType, responseStatusCode } = paused;
    const { method } = request;
    const url = toClientAddress(request.url);
    const isMainFrame = resourceType === "Document" && frameId === page.target;

    /** Sends the response with the headers that the main process allows. */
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
    } else if (request.url.startsWith(`${INTERFACE_ORIGIN}/`)) {
      const { pathname, searchParams } = new URL(url);
      if (pathname === WINDOW_PATH) {
        const [wanted = "", name = "", features = ""] = searchParams.values();
        const responseCode = rules.mayOpen(wanted, name, features) ? 204 : 200;
        await page.send("Fetch.fulfillRequest", { requestId, responseCode });
        return;
      }
      if (pathname === "/favicon.ico") {
        // Electron doesn't ask for this icon. Without an answer, the browser would log an error.
        await respond(204, {}, Buffer.alloc(0));
        return;
      }
      const response = await answerFromClient(url, method, resourceType === "Fetch" || resourceType === "XHR");
      if (response) {
        const headers = Object.fromEntries([...response.headers].map(([name, value]) => [name, [value]]));
        await respond(response.status, headers, Buffer.from(await response.arrayBuffer()));
      } else {
        await refuse();
      }
    } else {
      await page.send("Fetch.continueRequest", { requestId, interceptResponse: true });
    }
  }

  page.on("Fetch.requestPaused", (paused) => {
    // Ignored, because the page may have closed.
    answer(paused).catch(() => {});
  });
  await page.send("Fetch.enable", {
    patterns: [{ urlPattern: `${INTERFACE_ORIGIN}/*` }, { urlPattern: "*", resourceType: "Document" }],
  });
}
