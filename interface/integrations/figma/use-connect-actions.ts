import { useState } from "react";
import { resolveEnglishErrorMessage } from "../../base/error-messages";
import { t } from "../../base/i18n";
import { useToast } from "../../kit";
import { isConnectCancelledMessage, resolveConnectedToast } from "../connect/connect-messages";
import { publishStatus } from "./status";

/** Connects the user's own account through the system's browser. */
export function useFigmaConnectActions(onConnected?: () => unknown) {
  const { toast } = useToast();
  const [connecting, setConnecting] = useState(false);
  const [actionError, setActionError] = useState<string | null>(null);

  async function handleConnect() {
    setConnecting(true);
    setActionError(null);
    try {
      const connection = await window.figma.connect();
      publishStatus({ connection });
      toast.success(resolveConnectedToast(connection.email, "Figma"));
      await onConnected?.();
    } catch (failure) {
      const message = resolveEnglishErrorMessage(failure, "Could not connect Figma");
      setActionError(isConnectCancelledMessage(message) ? null : t(message));
    } finally {
      setConnecting(false);
    }
  }

  return { connecting, actionError, handleConnect, cancelConnect: () => void window.figma.cancelConnect() };
}
