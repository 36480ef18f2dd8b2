/** Electron has this API, but refuses every window that is requested with it. */
export function refusePictureInPicture(): void {
  // Missing in pages without an address.
  if ("documentPictureInPicture" in window) {
    window.documentPictureInPicture.requestWindow = async () => {
      throw new DOMException("Internal error: no window", "InvalidStateError");
    };
  }
}
