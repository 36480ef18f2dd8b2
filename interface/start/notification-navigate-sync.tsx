import { useEffect, useEffectEvent } from "react";
import { useNavigate } from "react-router";
import { useUnsavedChangesGuard } from "../kit";

/** Opens the links that reach the application from outside. They wait until this listens. */
export function NotificationNavigateSync() {
  const navigate = useNavigate();
  // A link reaches the window over any dialog, and the page it opens would take a half-filled form with it.
  const guard = useUnsavedChangesGuard();
  const open = useEffectEvent((route: string) => guard(() => void navigate(route)));
  useEffect(() => window.notifications?.onNavigate((route) => open(route)), []);
  return null;
}
