import { CAPTURE_CHANNEL } from "../messages";

/** The main process decides whether the page may capture a screen now; the browser then asks which. */
export function guardDisplayMedia(ask: (channel: string) => Promise<unknown>): void {
  const { mediaDevices }: Partial<Navigator> = navigator;
  // Only pages with an address have any.
  if (!mediaDevices) {
    return;
  }
  const capture = mediaDevices.getDisplayMedia.bind(mediaDevices);
  mediaDevices.getDisplayMedia = async (options) => {
    if (!(await ask(CAPTURE_CHANNEL))) {
      throw new DOMException("Permission denied", "NotAllowedError");
    }
    return capture(options);
  };
}
