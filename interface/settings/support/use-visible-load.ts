import { useCallback, useEffect, useState } from "react";
import { resolveErrorMessage } from "../../base/error-messages";

interface VisibleLoad<Value> {
  loading: boolean;
  value?: Value;
  error?: string;
}

/** Asks the service at every mount, and waits for that answer whatever is cached. `load` must not change. */
export function useVisibleLoad<Value>(load: () => Promise<Value>) {
  const [state, setState] = useState<VisibleLoad<Value>>({ loading: true });
  const reload = useCallback(() => {
    setState({ loading: true });
    load().then(
      (value) => setState({ loading: false, value }),
      (failure) => setState({ loading: false, error: resolveErrorMessage(failure) }),
    );
  }, [load]);
  useEffect(reload, [reload]);
  return { ...state, reload };
}
