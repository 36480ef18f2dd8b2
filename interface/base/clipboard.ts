/** Throws if the text couldn't be copied. */
export async function copyTextToClipboard(text: string): Promise<void> {
  if (typeof window.app?.writeClipboardText === "function") {
    await window.app.writeClipboardText(text);
    return;
  }
  try {
    await navigator.clipboard.writeText(text);
  } catch {
    copyFromPage(text);
  }
}

/** Returns "" if the clipboard can't be read. */
export async function readTextFromClipboard(): Promise<string> {
  try {
    return await (typeof window.app?.readClipboardText === "function"
      ? window.app.readClipboardText()
      : navigator.clipboard.readText());
  } catch {
    return "";
  }
}

/** For pages without access to the clipboard API. */
function copyFromPage(text: string): void {
  const area = document.createElement("textarea");
  area.value = text;
  area.readOnly = true;
  area.style.cssText = "position: fixed; inset: 0 auto auto 0; opacity: 0; pointer-events: none";
  document.body.append(area);
  try {
    area.focus();
    area.select();
    if (!document.execCommand("copy")) {
      throw new Error("Clipboard copy failed");
    }
  } finally {
    area.remove();
  }
}
