import { WEBAUTHN_BRIDGE_RESULT_CHANNEL, WEBAUTHN_RESULT_MESSAGE } from "@shared/ipc/passkey-result";
import { ipcRenderer } from "electron/renderer";

// All that the service's passkey page can tell the client. The page itself gets nothing to call.
window.addEventListener("message", ({ source, data }) => {
  if (source === window && data?.type === WEBAUTHN_RESULT_MESSAGE) {
    ipcRenderer.send(WEBAUTHN_BRIDGE_RESULT_CHANNEL, data);
  }
});
