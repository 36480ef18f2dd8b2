import type { UpdatePolicyView } from "@shared/updates";
import { useEffect, useState } from "react";

/** The service's rules for old versions. Null until the main process has sent them. */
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
      // Refused while offline. The next change is pushed anyway.
      () => {},
    );
    return () => {
      heard = true;
      unsubscribe?.();
    };
  }, []);
  return policy;
}
