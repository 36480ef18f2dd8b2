import type { LaunchAtLogin } from "@shared/ipc/host";
import { useEffect, useState } from "react";
import { t } from "../base/i18n";
import { useToast } from "../kit/toasts/toast-provider";

/** Whether the system starts the client when the user signs in to the computer. */
export function useLaunchAtLogin({ onChanged }: { onChanged?: () => void } = {}) {
  const [setting, setSetting] = useState<LaunchAtLogin>({ supported: false, openAtLogin: false });
  const [busy, setBusy] = useState(false);
  const { toast } = useToast();

  useEffect(() => {
    // If this fails, the setting isn't offered.
    window.app?.getLaunchAtLogin?.().then(setSetting, () => {});
  }, []);

  async function toggle() {
    setBusy(true);
    try {
      setSetting(await window.app.setLaunchAtLogin(!setting.openAtLogin));
      onChanged?.();
    } catch {
      toast.error(t("Could not change the startup setting."));
    } finally {
      setBusy(false);
    }
  }

  return { ...setting, busy, toggle };
}
