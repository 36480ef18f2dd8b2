import { parseJson } from "@shared/common/parse-json";
import { readField } from "@shared/common/read-field";
import { isDesktopBridgeReady } from "../app/bridge";
import { readStoredText, writeStoredText } from "../base/stored-text";

const STORAGE_KEY = "tarnivex:remembered-login";

export interface RememberedLoginPrefs {
  rememberEmail: boolean;
  email?: string;
}

export function readRememberedLoginPrefs(): RememberedLoginPrefs {
  const stored = parseJson(readStoredText(STORAGE_KEY));
  if (readField(stored, "rememberEmail") !== true) {
    return { rememberEmail: false };
  }
  const email = readField(stored, "email");
  return { rememberEmail: true, ...(typeof email === "string" && email.trim() && { email: email.trim() }) };
}

/** Turning the setting off deletes the stored address. */
export function writeRememberedLoginPrefs({ rememberEmail, email }: RememberedLoginPrefs): void {
  const kept = rememberEmail && email ? { rememberEmail, email: email.trim() } : { rememberEmail };
  writeStoredText(STORAGE_KEY, JSON.stringify(kept));
}

/** Earlier versions could store the password. */
export function clearRememberedPassword(): void {
  if (isDesktopBridgeReady()) {
    window.auth.clearRememberedPassword().catch(() => {});
  }
}

export function persistRememberedLoginAfterSuccess(prefs: RememberedLoginPrefs): void {
  writeRememberedLoginPrefs(prefs);
  clearRememberedPassword();
}
