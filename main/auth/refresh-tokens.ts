import type { UserProfile } from "@shared/account/profile";
import { AccountNotFoundError } from "@shared/account/saved-accounts";
import type { AuthTokens } from "@shared/account/sign-in";
import type { authApi } from "@shared/api/auth";
import type { Client } from "@shared/api/operation";
import { isServerUnreachableError } from "@shared/errors/connectivity";
import { holdQuitFor } from "../services/running-writes";
import { type KeyringMultiAccountTokenStorage, LEGACY_USER_ID } from "./account-vault";
import { UNANSWERED, type Unanswered } from "./credential-store";
import { persistAccountSession } from "./stored-accounts";
import { inTurn } from "./turns";

interface AccountToken {
  userId: string;
  refreshToken: string;
}

/** Returns the refresh token of the signed-in user, or of the last active account if nobody is signed in yet. */
export async function getActiveRefreshToken(
  storage: KeyringMultiAccountTokenStorage,
  heldUserId?: string,
): Promise<AccountToken | null | Unanswered> {
  for (const userId of heldUserId ? [heldUserId] : [await storage.getActiveUserId(), LEGACY_USER_ID]) {
    const refreshToken = userId && (await storage.askRefreshToken(userId));
    if (userId && refreshToken) {
      return refreshToken === UNANSWERED ? UNANSWERED : { userId, refreshToken };
    }
  }
  return null;
}

/** Saves the next token. False when the account was removed or signed in again since its last token was read. */
async function replaceRefreshToken(
  storage: KeyringMultiAccountTokenStorage,
  { userId, refreshToken }: AccountToken,
  next: string,
): Promise<boolean> {
  const held = await storage.askRefreshToken(userId).catch(() => UNANSWERED);
  if (held !== refreshToken && held !== UNANSWERED) {
    return false;
  }
  await storage.setRefreshToken(userId, next);
  return true;
}

const renewals = new Map<string, Promise<AuthTokens>>();

/**
 * Exchanges an account's refresh token for new tokens, and saves the new one at once. A refresh token works only once,
 * so simultaneous calls share one exchange, and quitting waits for it.
 */
export function renewTokens(
  storage: KeyringMultiAccountTokenStorage,
  client: Client<typeof authApi>,
  token: AccountToken,
): Promise<AuthTokens> {
  const running = renewals.get(token.refreshToken);
  if (running) {
    return running;
  }
  const renewal = (async () => {
    const tokens = await client.refresh({ refreshToken: token.refreshToken });
    if (!(await inTurn(() => replaceRefreshToken(storage, token, tokens.refreshToken)))) {
      client.logout({ refreshToken: tokens.refreshToken }).catch(() => {});
      throw new AccountNotFoundError();
    }
    return tokens;
  })().finally(() => renewals.delete(token.refreshToken));
  renewals.set(token.refreshToken, renewal);
  return holdQuitFor(renewal);
}

/** Deletes a token that the service refused, unless the account has a newer one. */
export async function dropRefreshToken(
  storage: KeyringMultiAccountTokenStorage,
  { userId, refreshToken }: AccountToken,
): Promise<void> {
  if ((await storage.askRefreshToken(userId)) === refreshToken) {
    await storage.deleteRefreshToken(userId);
  }
}

/** Turns the single token of earlier versions into a saved account. It is deleted if the service refuses it. */
export async function migrateLegacyRefreshTokenIfNeeded(
  storage: KeyringMultiAccountTokenStorage,
  exchange: (token: AccountToken) => Promise<{ user: UserProfile; refreshToken: string }>,
): Promise<void> {
  const legacy = await inTurn(async () => {
    const { accounts } = await storage.getRegistry();
    return accounts.length > 0 ? null : storage.getRefreshToken(LEGACY_USER_ID);
  });
  if (!legacy) {
    return;
  }
  try {
    const { user, refreshToken } = await exchange({ userId: LEGACY_USER_ID, refreshToken: legacy });
    await inTurn(async () => {
      // Somebody may have signed in since then, and stays signed in.
      if ((await storage.getRegistry()).accounts.length === 0) {
        await persistAccountSession(storage, user, refreshToken);
      }
      await storage.deleteRefreshToken(LEGACY_USER_ID);
    });
  } catch (failure) {
    if (!isServerUnreachableError(failure)) {
      await inTurn(() => storage.deleteRefreshToken(LEGACY_USER_ID));
    }
  }
}
