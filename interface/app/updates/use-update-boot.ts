import type { UpdateBootMode } from "@shared/updates";
import { useEffect, useState } from "react";
import { syncBootSplashUpdating } from "../boot-splash";

/** An update whose first start takes longer is over all the same. */
const UPDATE_BOOT_MAX_MS = 15_000;

const clearUpdateBoot = () => void window.updater.clearUpdateBoot();

/** On the first start after an update: says so on the splash, and tells the main process when the interface is up. */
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
