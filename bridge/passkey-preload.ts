import { WEBAUTHN_BRIDGE_RESULT_CHANNEL, WEBAUTHN_RESULT_MESSAGE } from "@shared/ipc/passkey-result";
import { ipcRenderer } from "electron/renderer";

// Forwards the result of the service's passkey page. The page can't call anything in the client.
window.addEventListener("message", ({ source, data }) => {
  if (source === window && data?.type === WEBAUTHN_RESULT_MESSAGE) {
    ipcRenderer.send(WEBAUTHN_BRIDGE_RESULT_CHANNEL, data);
  }
});
