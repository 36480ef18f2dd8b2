/** Local storage may be full, disabled or cleared at any time, so errors are ignored. */
export function readStoredText(key: string): string | null {
  try {
    return localStorage.getItem(key);
  } catch {
    return null;
  }
}

export function writeStoredText(key: string, text: string): void {
  try {
    localStorage.setItem(key, text);
  } catch {
    // The value then lasts until the page is reloaded.
  }
}

export function removeStoredText(key: string): void {
  try {
    localStorage.removeItem(key);
  } catch {
    // If it can't be removed, it can't be read either.
  }
}
