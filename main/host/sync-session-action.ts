interface SessionStep {
  syncedUserId: string | null;
  nextUserId: string | null;
  restartSync?: boolean | undefined;
  isConnected: boolean;
}

/** What to do with the event stream after a change of the session. */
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
