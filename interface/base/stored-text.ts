/** Local storage can be full, switched off or cleared at any time; nothing in it is worth a failure. */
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
    // The choice then holds until the page is loaded again.
  }
}

export function removeStoredText(key: string): void {
  try {
    localStorage.removeItem(key);
  } catch {
    // What can't be reached can't be read either.
  }
}
