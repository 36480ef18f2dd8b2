import { getAuthServiceName } from "./account-vault";
import { deleteCredential, readCredential, writeCredential } from "./credential-store";

/** The prefix of the entries for tokens with which this device skips the second factor. */
const TRUSTED_DEVICE_ACCOUNT_PREFIX = "mfa-trusted-device:";
const TRUSTED_DEVICE_LAST_ACCOUNT = `${TRUSTED_DEVICE_ACCOUNT_PREFIX}last`;

const TOKEN_MIN_LENGTH = 32;

/** The name under which the service lists this device. */
export const MFA_DEVICE_LABEL = "Tarnivex Desktop";

function trustedDeviceAccount(email: string): string | null {
  const normalized = email.trim().toLowerCase();
  return normalized ? TRUSTED_DEVICE_ACCOUNT_PREFIX + normalized : null;
}

export async function getTrustedDeviceToken(email: string): Promise<string | null> {
  const account = trustedDeviceAccount(email);
  return account && readCredential(getAuthServiceName(), account);
}

export const getLastTrustedDeviceToken = (): Promise<string | null> =>
  readCredential(getAuthServiceName(), TRUSTED_DEVICE_LAST_ACCOUNT);

async function setTrustedDeviceToken(email: string, token: string): Promise<void> {
  if (token.length < TOKEN_MIN_LENGTH) {
    return;
  }
  const account = trustedDeviceAccount(email);
  if (account) {
    await writeCredential(getAuthServiceName(), account, token);
  }
  await writeCredential(getAuthServiceName(), TRUSTED_DEVICE_LAST_ACCOUNT, token);
}

/** Never rejects, because the sign-in has succeeded. Without a token, the next one asks for the second factor. */
export async function rememberTrustedDevice(email: string, token: string | undefined): Promise<void> {
  if (token) {
    await setTrustedDeviceToken(email, token).catch(() => {});
  }
}

export async function clearTrustedDeviceToken(email: string): Promise<void> {
  const account = trustedDeviceAccount(email);
  if (account) {
    await deleteCredential(getAuthServiceName(), account);
  }
  await clearLastTrustedDeviceToken();
}

export async function clearLastTrustedDeviceToken(): Promise<void> {
  await deleteCredential(getAuthServiceName(), TRUSTED_DEVICE_LAST_ACCOUNT);
}
