import { mfaWebauthnRemoveRequestSchema } from "@shared/account/mfa";
import { oauthProviderSchema } from "@shared/account/oauth";
import { text } from "@shared/common/fields";
import { fieldsOf } from "@shared/common/read-field";
import type { BrowserSignInRequests } from "@shared/ipc/browser-sign-in-requests";
import { parseIpcPayload } from "../services/failure";
import { type Handlers, handleAuthIpc } from "../services/handle";
import { loginWithApple } from "./apple-sign-in";
import { cancelActiveOAuthFlow, loginWithOAuth } from "./browser-sign-in";
import { endImpersonation, withImpersonationGuard } from "./impersonation";
import {
  loginWithPasskey,
  probeWebAuthnAvailability,
  registerPasskey,
  verifyMfaWithWebAuthn,
  webauthnMfaPayloadSchema,
} from "./passkeys";
import type { AuthSessionManager } from "./session";

const registerPasskeyNameSchema = text(1, 128);

const deletePasskeyPayloadSchema = mfaWebauthnRemoveRequestSchema.extend({ credentialId: text(1) });

export function browserSignInHandlers(session: AuthSessionManager): Handlers<BrowserSignInRequests> {
  const signIn = <Answer>(run: () => Promise<Answer>) => handleAuthIpc(() => withImpersonationGuard(session, run));
  return {
    loginWithOAuth: (provider) =>
      signIn(async () => loginWithOAuth(session, parseIpcPayload(oauthProviderSchema, provider))),
    loginWithApple: () => signIn(() => loginWithApple(session)),
    cancelOAuthLogin() {
      cancelActiveOAuthFlow();
      return { cancelled: true };
    },

    loginWithPasskey: () => signIn(() => loginWithPasskey(session)),
    verifyMfaWithWebAuthn: (challengeId, webauthnOptions, options) =>
      handleAuthIpc(() => {
        const payload = { ...fieldsOf(options), challengeId, webauthnOptions };
        return verifyMfaWithWebAuthn(session, parseIpcPayload(webauthnMfaPayloadSchema, payload));
      }),
    registerPasskey: (name) =>
      handleAuthIpc(() => registerPasskey(session, parseIpcPayload(registerPasskeyNameSchema, name))),
    deletePasskey: (credentialId, proof) =>
      handleAuthIpc(() => {
        const { credentialId: id, ...checked } = parseIpcPayload(deletePasskeyPayloadSchema, {
          ...fieldsOf(proof),
          credentialId,
        });
        return session.withAuthenticatedRequest(() => session.client.deletePasskey(id, checked));
      }),
    probeWebAuthnAvailability: () => handleAuthIpc(() => probeWebAuthnAvailability(session)),

    getImpersonationState: session.getImpersonationState,
    exitImpersonation: () => handleAuthIpc(() => endImpersonation(session)),
    endImpersonation: () => handleAuthIpc(() => endImpersonation(session)),
  };
}
