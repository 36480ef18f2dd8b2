import { useCallback, useEffect, useState } from "react";
import { resolveErrorMessage } from "../../base/error-messages";

interface VisibleLoad<Value> {
  loading: boolean;
  value?: Value;
  error?: string;
}

/**
 * Loads data every time the component is mounted, without using a cache. `load` must be the same function on every
 * render.
 */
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
