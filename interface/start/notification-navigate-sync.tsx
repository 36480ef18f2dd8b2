import { useEffect, useEffectEvent } from "react";
import { useNavigate } from "react-router";
import { useUnsavedChangesGuard } from "../kit";

/** Opens links from outside the client. The main process keeps them until this is mounted. */
export function NotificationNavigateSync() {
  const navigate = useNavigate();
  // Ask first, because the new page would close a form with unsaved input.
  const guard = useUnsavedChangesGuard();
  const open = useEffectEvent((route: string) => guard(() => void navigate(route)));
  useEffect(() => window.notifications?.onNavigate((route) => open(route)), []);
  return null;
}
