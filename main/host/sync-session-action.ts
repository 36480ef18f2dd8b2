interface SessionStep {
  syncedUserId: string | null;
  nextUserId: string | null;
  restartSync?: boolean | undefined;
  isConnected: boolean;
}

/** What a change of the session means for the stream. */
export function resolveSyncSessionAction(step: SessionStep): "stop" | "restart" | "keep" {
  const { syncedUserId, nextUserId, restartSync, isConnected } = step;
  if (nextUserId === null) {
    return "stop";
  }
  if (nextUserId !== syncedUserId) {
    return "restart";
  }
  return restartSync === false || isConnected ? "keep" : "restart";
}
