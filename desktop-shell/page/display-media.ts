import { CAPTURE_CHANNEL } from "../messages";

/** Asks the main process before each screen capture. The answer is the id of the chosen source. */
export function guardDisplayMedia(ask: (channel: string) => Promise<unknown>): void {
  const { mediaDevices }: Partial<Navigator> = navigator;
  // Missing in pages without an address.
  if (!mediaDevices) {
    return;
  }
  const capture = mediaDevices.getDisplayMedia.bind(mediaDevices);
  mediaDevices.getDisplayMedia = async (options) => {
    const sourceId = await ask(CAPTURE_CHANNEL);
    if (typeof sourceId !== "string") {
      throw new DOMException("Permission denied", "NotAllowedError");
    }
    // The only window that can be chosen is the client's own, which is a tab for the browser.
    const ownWindow = { ...options, preferCurrentTab: true, selfBrowserSurface: "include" };
    return capture(sourceId.startsWith("window:") ? ownWindow : options);
  };
}
