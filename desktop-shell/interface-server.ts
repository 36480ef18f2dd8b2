import { randomUUID } from "node:crypto";
import { once } from "node:events";
import { createServer, type IncomingMessage, type ServerResponse } from "node:http";
import type { Protocol } from "devtools-protocol";
import type { OnHeadersReceivedListenerDetails } from "electron";
import { answerFromClient, INTERFACE_ORIGIN, toClientAddress } from "./protocol";
import { passHeaders } from "./session";

/** What the browser says that it needs a response for. */
const RESOURCE_TYPES: Partial<Record<string, OnHeadersReceivedListenerDetails["resourceType"]>> = {
  document: "mainFrame",
  iframe: "subFrame",
  style: "stylesheet",
  script: "script",
  image: "image",
  font: "font",
  audio: "media",
  video: "media",
  empty: "xhr",
};

/** Without this cookie, which only the shell's own browser has, other programs can't read anything from the server. */
export const INTERFACE_KEY: Protocol.Network.CookieParam = {
  name: "desktop-shell",
  value: randomUUID(),
  url: INTERFACE_ORIGIN,
  httpOnly: true,
};

async function answer({ url: path = "/", method = "GET", headers }: IncomingMessage, response: ServerResponse) {
  if (!headers.cookie?.includes(INTERFACE_KEY.value)) {
    response.destroy();
    return;
  }
  if (path === "/favicon.ico") {
    // Electron doesn't ask for this icon. Without an answer, the browser would log an error.
    response.writeHead(204).end();
    return;
  }
  const resourceType = RESOURCE_TYPES[String(headers["sec-fetch-dest"])] ?? "other";
  const url = toClientAddress(INTERFACE_ORIGIN + path);
  const found = await answerFromClient(url, method, resourceType === "xhr");
  const passed =
    found &&
    (await passHeaders({
      url,
      method,
      resourceType,
      statusCode: found.status,
      responseHeaders: Object.fromEntries([...found.headers].map(([name, value]) => [name, [value]])),
    }));
  if (!passed) {
    response.destroy();
    return;
  }
  // A scheme of the client's own has no cache either.
  response.writeHead(found.status, { ...passed, "Cache-Control": "no-store" });
  response.end(Buffer.from(await found.arrayBuffer()));
}

/**
 * Lets the client answer the browser's requests for the interface, and returns the port. Large files would take much
 * longer through the DevTools protocol.
 */
export async function startInterfaceServer(): Promise<number> {
  const server = createServer((request, response) => {
    answer(request, response).catch(() => response.destroy());
  });
  server.listen(0, "127.0.0.1").unref();
  await once(server, "listening");
  const address = server.address();
  if (typeof address !== "object" || !address) {
    throw new Error("The interface's server has no port");
  }
  return address.port;
}
