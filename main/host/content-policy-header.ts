import { session } from "electron";
import { buildRendererContentSecurityPolicy, type ContentPolicyInput } from "./content-policy";
import { serveInterface } from "./window/interface-files";

let installed = false;

/** The interface's own files are sent with the policy. The pages of a development server get it here. */
export function initRendererContentSecurityPolicy(input: ContentPolicyInput): void {
  if (installed) {
    return;
  }
  installed = true;
  const policy = buildRendererContentSecurityPolicy(input);
  serveInterface(policy);
  if (!input.devServerOrigin) {
    return;
  }
  session.defaultSession.webRequest.onHeadersReceived(({ resourceType, responseHeaders }, answer) =>
    answer({
      responseHeaders: {
        ...responseHeaders,
        ...(resourceType === "mainFrame" && { "Content-Security-Policy": [policy] }),
      },
    }),
  );
}
