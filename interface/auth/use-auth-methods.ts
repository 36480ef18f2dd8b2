import type { AuthMethods } from "@shared/account/oauth";
import { createAccountCache } from "../data/client-caches";
import { CACHE_MAX_AGE_MS } from "../data/stale-cache";
import { useStaleResource } from "../data/use-stale-resource";

const AUTH_METHODS_KEY = "self";
const authMethodsCache = createAccountCache<AuthMethods>({ staleMs: CACHE_MAX_AGE_MS, maxAgeMs: CACHE_MAX_AGE_MS });

/** Assumed before the first answer and after a failure, so whoever acts on `hasPassword` waits for `loaded`. */
const DEFAULT_METHODS: AuthMethods = {
  hasPassword: true,
  linkedProviders: [],
  mfa: { enabled: false, totpEnabled: false, passkeys: [], recoveryCodesRemaining: 0 },
};

/** How the signed-in account signs in. */
export function useAuthMethods() {
  const { data, hasLoaded, refresh } = useStaleResource({
    cache: authMethodsCache,
    key: AUTH_METHODS_KEY,
    initial: DEFAULT_METHODS,
    fetcher: () => window.auth.getAuthMethods(),
  });
  return { ...data, loaded: hasLoaded, reload: () => refresh({ force: true }) };
}
