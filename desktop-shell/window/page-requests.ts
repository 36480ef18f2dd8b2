import type { Protocol } from "devtools-protocol";
import type { OnHeadersReceivedListenerDetails } from "electron";
import { passHeaders } from "../session";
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

export interface RequestRules {
  /** Where the interface's files lie. */
  folder: () => string | null;
  /** Whether the page may leave for the document at this address. */
  mayLeave: (url: string) => boolean;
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

/** Answers what the page asks of its own origin, and lets the main process see documents from elsewhere. */
export function answerRequests(page: Page, rules: RequestRules): void {
  async function answer(paused: Protocol.Fetch.requestPausedPayload): Promise<void> {
    const { requestId, request, frameId, resourceType, responseStatusCode } = paused;
    const isMainFrame = resourceType === "Document" && frameId === page.target;
    const refuse = () => page.send("Fetch.failRequest", { requestId, errorReason: "Aborted" });
    const pass = (statusCode: number, responseHeaders: Record<string, string[]>) =>
      passHeaders({
        url: request.url,
        method: request.method,
        resourceType:
          resourceType === "Document"
            ? isMainFrame
              ? "mainFrame"
              : "subFrame"
            : (RESOURCE_TYPES[resourceType] ?? "other"),
        statusCode,
        responseHeaders,
      });

    if (responseStatusCode !== undefined) {
      const headers = await pass(responseStatusCode, readHeaders(paused.responseHeaders ?? []));
      await (headers
        ? page.send("Fetch.continueResponse", {
            requestId,
            responseCode: responseStatusCode,
            responseHeaders: writeHeaders(headers),
          })
        : refuse());
      return;
    }
    if (isMainFrame && !rules.mayLeave(request.url)) {
      await refuse();
      return;
    }
    if (!request.url.startsWith(`${INTERFACE_ORIGIN}/`)) {
      await page.send("Fetch.continueRequest", { requestId, interceptResponse: true });
      return;
    }
    const folder = rules.folder();
    const file = folder && (await readInterfaceFile(folder, request.url));
    // Only a browser asks for an icon that no page has named, and reports its absence as the page's error.
    const responseCode = file ? 200 : request.url === `${INTERFACE_ORIGIN}/favicon.ico` ? 204 : 404;
    const headers = await pass(responseCode, { "Content-Type": [file ? file.type : "text/plain"] });
    await (headers
      ? page.send("Fetch.fulfillRequest", {
          requestId,
          responseCode,
          responseHeaders: writeHeaders(headers),
          body: file ? file.body.toString("base64") : "",
        })
      : refuse());
  }

  page.on("Fetch.requestPaused", (paused) => {
    // The page may have gone, and its requests with it.
    answer(paused).catch(() => {});
  });
  void page.send("Fetch.enable", {
    patterns: [{ urlPattern: `${INTERFACE_ORIGIN}/*` }, { urlPattern: "*", resourceType: "Document" }],
  });
}
