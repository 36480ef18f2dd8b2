import { type ReactNode, useEffect, useState } from "react";
import { useAuth } from "../../auth/auth-context";
import { lazyModule, useLazyModule } from "../../base/lazy-module";
import { useOptionalProductTour } from "../../core/inbox/tour/context";
import { RetainWhileClosing } from "../../kit/dialog/retain-while-closing";
import { isSetupWizardCompleted, markSetupWizardCompleted } from "./flags";

const dialogCode = lazyModule(() => import("./wizard-dialog"));

/** Opens the wizard for users who haven't completed it on this device. */
export function SetupWizardProvider({ children }: { children: ReactNode }) {
  const userId = useAuth().user?.id;
  const tour = useOptionalProductTour();
  /** The users who have finished the wizard, in case that can't be stored. */
  const [finishedBy] = useState(() => new Set<string>());
  const [shownTo, setShownTo] = useState<string | null>(null);
  const visible = shownTo === userId;
  const code = useLazyModule(dialogCode, visible);

  useEffect(() => {
    if (userId && !finishedBy.has(userId) && !isSetupWizardCompleted(userId)) {
      const timer = setTimeout(setShownTo, 0, userId);
      return () => clearTimeout(timer);
    }
  }, [userId, finishedBy]);

  function finish({ startTour }: { startTour: boolean }) {
    if (visible) {
      finishedBy.add(shownTo);
      markSetupWizardCompleted(shownTo);
      setShownTo(null);
      if (startTour) {
        tour?.startTour();
      }
    }
  }

  return (
    <>
      {children}
      <RetainWhileClosing key={userId} live={visible}>
        {code && <code.SetupWizardModal open onFinish={finish} />}
      </RetainWhileClosing>
    </>
  );
}
