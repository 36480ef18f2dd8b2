import { CAPTURE_CHANNEL, PERMISSION_CHANNEL } from "../messages";

/** Asks the main process before the page uses devices, the whole screen or a picture of it. The browser wouldn't. */
export function guardMedia(ask: (channel: string, ...args: unknown[]) => Promise<unknown>): void {
  const { mediaDevices }: Partial<Navigator> = navigator;
  // Missing in pages without an address.
  if (!mediaDevices) {
    return;
  }
  const open = mediaDevices.getUserMedia.bind(mediaDevices);
  mediaDevices.getUserMedia = async (wanted) => {
    if (!(await ask(PERMISSION_CHANNEL, "media"))) {
      throw new DOMException("Permission denied", "NotAllowedError");
    }
    return open(wanted);
  };
  const { requestFullscreen } = Element.prototype;
  Element.prototype.requestFullscreen = async function (options) {
    if (await ask(PERMISSION_CHANNEL, "fullscreen")) {
      await requestFullscreen.call(this, options);
    }
  };
  const capture = mediaDevices.getDisplayMedia.bind(mediaDevices);
  mediaDevices.getDisplayMedia = async (options) => {
    // The answer is the id of the chosen source. Only its picture is shared, not the sound.
    const sourceId = await ask(CAPTURE_CHANNEL);
    if (typeof sourceId !== "string") {
      throw new DOMException("Permission denied", "NotAllowedError");
    }
    const silent = { ...options, audio: false };
    // The only window that can be chosen is the client's own, which is a tab for the browser.
    const ownWindow = { ...silent, preferCurrentTab: true, selfBrowserSurface: "include" };
    return capture(sourceId.startsWith("window:") ? ownWindow : silent);
  };
}
