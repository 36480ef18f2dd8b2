import { oauthProviderSchema } from "@shared/account/oauth";
import type { OAuthProvider } from "@shared/account/oauth-providers";
import { oauthApi } from "@shared/api/auth";
import { email, text } from "@shared/common/fields";
import { z } from "zod";
import { type Account, accounts, findByEmail } from "../accounts";
import { newId } from "../ids";
import { askConsent } from "../outside/consent";
import { Records } from "../records";
import { refuse } from "../refusal";
import { serve } from "../routes";
import { answerSignIn } from "../second-factor";
import type { Service } from "../state";

/** Sign-ins for which the user is on a provider's page. The id is the `state` that has to come back. */
const departures = new Records(
  "departures",
  z.object({ id: text(1), provider: oauthProviderSchema, redirectUri: text(1) }),
  { missing: "OAUTH_STATE_INVALID" },
);

/** Returns the account with this email address. If there is none, it is created. */
function accountAt(service: Service, provider: OAuthProvider, address: string): Account {
  const known = findByEmail(service, address);
  if (known) {
    const linkedProviders = [...new Set([...known.linkedProviders, provider])];
    return accounts.changeById(service, known.id, { linkedProviders });
  }
  const id = newId();
  const username = `${address.replace(/@.*/, "").replace(/\W/g, "").slice(0, 16)}${id.slice(-4)}`.toLowerCase();
  const draft = {
    id,
    email: address,
    username,
    linkedProviders: [provider],
    emailVerifiedAt: new Date().toISOString(),
  };
  return accounts.insert(service, { owner: id, team: null }, draft);
}

export const oauthRoutes = serve(oauthApi, {
  startOAuth({ service, body: { provider, redirectUri } }) {
    const { authUrl, state } = askConsent(provider, redirectUri);
    departures.insert(service, { owner: "", team: null }, { id: state, provider, redirectUri });
    return { authorizationUrl: authUrl, state };
  },

  completeOAuth({ service, body }) {
    const row = departures.find(service, body.state);
    if (row?.record.provider !== body.provider || row.record.redirectUri !== body.redirectUri) {
      return refuse(400, "OAUTH_STATE_INVALID");
    }
    departures.remove(service, row);
    const address = email.safeParse(body.code).data ?? refuse(400, "OAUTH_CODE_INVALID");
    return answerSignIn(service, accountAt(service, body.provider, address), body.trustedDeviceToken);
  },

  /** The local service can't check whether an identity token really comes from Apple. */
  completeAppleOAuth: () => refuse(400, "OAUTH_PROVIDER_DISABLED"),
});
