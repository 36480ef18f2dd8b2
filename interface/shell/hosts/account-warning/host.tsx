import { lazyModule, useLazyModule } from "../../../base/lazy-module";
import { useAccountWarning } from "./provider";

const dialogCode = lazyModule(() => import("./dialog"));

/** As a dialog that can't be dismissed it locks the window beneath it. */
export function AccountWarningAckBanner() {
  const { pendingWarning } = useAccountWarning();
  const code = useLazyModule(dialogCode, pendingWarning !== null);
  return code && pendingWarning && <code.WarningDialog key={pendingWarning.id} warning={pendingWarning} />;
}
