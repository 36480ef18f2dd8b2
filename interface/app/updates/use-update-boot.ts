import type { UpdateBootMode } from "@shared/updates";
import { useEffect, useState } from "react";
import { syncBootSplashUpdating } from "../boot-splash";

/** After this time the start counts as complete, even if the interface isn't ready. */
const UPDATE_BOOT_MAX_MS = 15_000;

const clearUpdateBoot = () => void window.updater.clearUpdateBoot();

/**
 * At the first start after an update, shows that on the splash and tells the main process when the interface is ready.
 */
export function useUpdateBoot(isLoading: boolean): void {
  const [boot, setBoot] = useState<UpdateBootMode>({ mode: "normal" });
  useEffect(() => {
    void window.updater?.getBootMode().then(setBoot);
  }, []);
  useEffect(() => {
    if (boot.mode === "normal") {
      return;
    }
    if (!isLoading) {
      clearUpdateBoot();
      return;
    }
    syncBootSplashUpdating(boot.version);
    const timer = setTimeout(clearUpdateBoot, UPDATE_BOOT_MAX_MS);
    return () => clearTimeout(timer);
  }, [boot, isLoading]);
}
