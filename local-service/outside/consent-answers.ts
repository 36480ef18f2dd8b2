import { domain, op } from "@shared/api/operation";
import { z } from "zod";
import { randomSecret } from "../accounts";
import { refuse } from "../refusal";
import { serve } from "../routes";

/** An answer that redirects the browser. */
export class Redirect {
  constructor(readonly address: string) {}
}

/** Returns the link to the client to which the service's page for this address redirects. */
const appLinkOf = ({ protocol, pathname, search, href }: URL) =>
  protocol === "tarnivex:" ? href : `tarnivex:/${pathname}${search}`;

const ANSWERS: Readonly<Record<string, () => Record<string, string>>> = {
  "trello.com": () => ({ token: randomSecret() }),
  "github.com": () => ({ installation_id: "4711", setup_action: "install" }),
  "app.asana.com": () => ({ code: randomSecret() }),
};

/** Returns the link that leads back to the client after the user has agreed on a provider's page. */
export function agreeAt(address: string, email: string): string {
  const { hostname, searchParams } = new URL(address);
  const state = searchParams.get("state");
  const back = searchParams.get("redirect_uri");
  if (!state || !back) {
    return refuse(400, "VALIDATION_ERROR", { address: "Not a page that asks for consent" });
  }
  const url = new URL(back);
  // The code is the user's email address, so that the local service knows who has agreed. Real providers send a secret.
  const answer = ANSWERS[hostname]?.() ?? { code: email };
  url.search = new URLSearchParams({ ...answer, state }).toString();
  return appLinkOf(url);
}

const callback = { query: z.object({}).catchall(z.string()), anonymous: true } as const;
const callbackApi = domain("callback", {
  signIn: op("GET /auth/callback", callback),
  integration: op("GET /integrations/:provider/callback", callback),
});

const leadOn = (path: string, query: Record<string, string>) =>
  new Redirect(`tarnivex:/${path}?${new URLSearchParams(query)}`);

/** The pages to which providers send the browser back. They aren't part of the API. */
export const callbackRoutes = serve(callbackApi, {
  signIn: ({ query }) => leadOn("/auth/callback", query),
  integration: ({ path, query }) => leadOn(`/integrations/${path.provider}/callback`, query),
});
