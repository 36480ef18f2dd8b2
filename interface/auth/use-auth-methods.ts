import type { AuthMethods } from "@shared/account/oauth";
import { createResource, useResource } from "../data/resource";
import { CACHE_MAX_AGE_MS } from "../data/stale-cache";

const SELF = "self";
const ASKED_ONCE_IN_A_WHILE = { keyOf: String, ages: { staleMs: CACHE_MAX_AGE_MS, maxAgeMs: CACHE_MAX_AGE_MS } };

const DEFAULT_METHODS: AuthMethods = {
  hasPassword: true,
  linkedProviders: [],
  mfa: { enabled: false, totpEnabled: false, passkeys: [], recoveryCodesRemaining: 0 },
};

const authMethods = createResource<typeof SELF, AuthMethods>({
  ...ASKED_ONCE_IN_A_WHILE,
  initial: DEFAULT_METHODS,
  read: () => window.auth.getAuthMethods(),
});

/** If the check fails, passkeys are still offered. */
const webauthnAvailability = createResource<typeof SELF, boolean>({
  ...ASKED_ONCE_IN_A_WHILE,
  initial: true,
  read: () => window.auth.probeWebAuthnAvailability(),
});

/**
 * How the signed-in account can sign in. Until `loaded`, and while `isUnavailable`, the methods are only a guess: don't
 * show or demand anything because of them.
 */
export function useAuthMethods() {
  const { data, hasLoaded, error, isUnavailable, refresh } = useResource(authMethods, SELF);
  const probe = useResource(webauthnAvailability, SELF);
  return {
    ...data,
    webauthnAvailable: probe.data,
    loaded: hasLoaded && probe.hasLoaded,
    error,
    isUnavailable,
    /** Never rejects. */
    reload: () => refresh({ force: true }),
  };
}
