import { lazyModule, useLazyModule } from "../../../base/lazy-module";
import { useAccountWarning } from "./provider";

const dialogCode = lazyModule(() => import("./dialog"));

/** Blocks the window until the user has confirmed the warning. */
export function AccountWarningAckBanner() {
  const { pendingWarning } = useAccountWarning();
  const code = useLazyModule(dialogCode, pendingWarning !== null);
  return code && pendingWarning && <code.WarningDialog key={pendingWarning.id} warning={pendingWarning} />;
}
