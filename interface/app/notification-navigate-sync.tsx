import { useEffect, useEffectEvent } from "react";
import { useNavigate } from "react-router";

/** Opens the links that reach the application from outside. They wait until this listens. */
export function NotificationNavigateSync() {
  const navigate = useNavigate();
  const open = useEffectEvent((route: string) => void navigate(route));
  useEffect(() => window.notifications?.onNavigate((route) => open(route)), []);
  return null;
}
