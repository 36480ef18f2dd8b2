import { session } from "electron";
import { buildRendererContentSecurityPolicy, type ContentPolicyInput } from "./content-policy";

let installed = false;

export function initRendererContentSecurityPolicy(input: ContentPolicyInput): void {
  if (installed) {
    return;
  }
  installed = true;
  const policy = buildRendererContentSecurityPolicy(input);
  session.defaultSession.webRequest.onHeadersReceived(({ resourceType, responseHeaders }, answer) =>
    answer({
      responseHeaders: {
        ...responseHeaders,
        ...(resourceType === "mainFrame" && { "Content-Security-Policy": [policy] }),
      },
    }),
  );
}
