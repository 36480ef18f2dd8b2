/** Users know the passkeys of Windows by its own name for them. */
const isWindows = (platform: string | undefined) => platform === "win32";

export const defaultPasskeyNameForPlatform = (platform: string | undefined): string =>
  isWindows(platform) ? "Windows Hello" : "Passkey";

export const passkeyChallengeActionLabel = (platform: string | undefined): string =>
  isWindows(platform) ? "Use Windows Hello" : "Use passkey";

export const passkeyChallengeWaitingLabel = (platform: string | undefined): string =>
  isWindows(platform) ? "Waiting for Windows Security…" : "Waiting for passkey…";
