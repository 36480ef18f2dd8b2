import { msg } from "@shared/i18n/msg";

/** On Windows, passkeys are known as "Windows Hello". */
const isWindows = (platform: string | undefined) => platform === "win32";

export const defaultPasskeyNameForPlatform = (platform: string | undefined): string =>
  isWindows(platform) ? "Windows Hello" : "Passkey";

export const passkeyChallengeActionLabel = (platform: string | undefined): string =>
  isWindows(platform) ? msg("Use Windows Hello") : msg("Use passkey");

export const passkeyChallengeWaitingLabel = (platform: string | undefined): string =>
  isWindows(platform) ? msg("Waiting for Windows Security…") : msg("Waiting for passkey…");
