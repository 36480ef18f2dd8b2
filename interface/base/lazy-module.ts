import { useEffect, useState } from "react";

export interface LazyModule<Module> {
  load: () => Promise<Module>;
  loaded: Module | null;
}

export const lazyModule = <Module>(load: () => Promise<Module>): LazyModule<Module> => ({ load, loaded: null });

/**
 * Fetches code when it is first wanted, and answers it from then on. For what must answer a click at once:
 * React holds back whatever it had to suspend for by a third of a second.
 */
export function useLazyModule<Module>(lazy: LazyModule<Module>, wanted: boolean): Module | null {
  const [outcome, setOutcome] = useState<{ failure?: unknown } | null>(null);
  useEffect(() => {
    if (wanted && !lazy.loaded) {
      lazy.load().then(
        (module) => {
          lazy.loaded = module;
          setOutcome({});
        },
        (failure) => setOutcome({ failure }),
      );
    }
  }, [lazy, wanted]);
  if (outcome && "failure" in outcome) {
    throw outcome.failure;
  }
  return lazy.loaded;
}
