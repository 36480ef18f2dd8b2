import { CAPTURE_CHANNEL } from "../messages";

/** The main process decides whether the page may capture now, and answers the id of the chosen source. */
export function guardDisplayMedia(ask: (channel: string) => Promise<unknown>): void {
  const { mediaDevices }: Partial<Navigator> = navigator;
  // Only pages with an address have any.
  if (!mediaDevices) {
    return;
  }
  const capture = mediaDevices.getDisplayMedia.bind(mediaDevices);
  mediaDevices.getDisplayMedia = async (options) => {
    const sourceId = await ask(CAPTURE_CHANNEL);
    if (typeof sourceId !== "string") {
      throw new DOMException("Permission denied", "NotAllowedError");
    }
    // The only window on offer is the client's own, which the browser knows as a tab.
    const ownWindow = { ...options, preferCurrentTab: true, selfBrowserSurface: "include" };
    return capture(sourceId.startsWith("window:") ? ownWindow : options);
  };
}
