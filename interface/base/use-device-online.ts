import { isDeviceOnline } from "@shared/errors/connectivity";
import { useSyncExternalStore } from "react";

function subscribe(onChange: () => void): () => void {
  window.addEventListener("online", onChange);
  window.addEventListener("offline", onChange);
  return () => {
    window.removeEventListener("online", onChange);
    window.removeEventListener("offline", onChange);
  };
}

export const useDeviceOnline = (): boolean => useSyncExternalStore(subscribe, isDeviceOnline) !== false;
