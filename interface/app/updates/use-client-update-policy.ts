import type { UpdatePolicyView } from "@shared/updates";
import { useEffect, useState } from "react";

/** From which version on the service wants its clients; null until the main process has said it. */
export function useClientUpdatePolicy(): UpdatePolicyView | null {
  const [policy, setPolicy] = useState<UpdatePolicyView | null>(null);
  useEffect(() => {
    let heard = false;
    const unsubscribe = window.updater?.onPolicy((next) => {
      heard = true;
      setPolicy(next);
    });
    window.updater?.getPolicyState().then(
      (next) => heard || setPolicy(next),
      // Refused while offline. The next change is pushed.
      () => {},
    );
    return () => {
      heard = true;
      unsubscribe?.();
    };
  }, []);
  return policy;
}
