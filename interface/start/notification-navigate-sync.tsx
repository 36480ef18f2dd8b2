import { useEffect, useEffectEvent } from "react";
import { useGuardedNavigate } from "../kit/dialog/unsaved-changes";

/** Opens links from outside the client. The main process keeps them until this is mounted. */
export function NotificationNavigateSync() {
  const open = useEffectEvent(useGuardedNavigate());
  useEffect(() => window.notifications?.onNavigate((route) => open(route)), []);
  return null;
}
