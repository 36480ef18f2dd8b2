/** Electron has these functions of a browser, but they always fail. */
export function refuseAsElectron(): void {
  window.prompt = () => {
    throw new Error("prompt() is not supported.");
  };
  // Missing in pages without an address.
  if ("documentPictureInPicture" in window) {
    window.documentPictureInPicture.requestWindow = async () => {
      throw new DOMException("Internal error: no window", "InvalidStateError");
    };
  }
}
