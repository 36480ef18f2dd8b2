import { useEffect, useState } from "react";

export interface LazyModule<Module> {
  load: () => Promise<Module>;
  loaded: Module | null;
}

export const lazyModule = <Module>(load: () => Promise<Module>): LazyModule<Module> => ({ load, loaded: null });

/** Fetches code ahead of its use. A failure is left to the one who then wants it, and asks again. */
export function preloadModule<Module>(lazy: LazyModule<Module>): void {
  if (!lazy.loaded) {
    lazy.load().then(
      (module) => {
        lazy.loaded = module;
      },
      () => {},
    );
  }
}

/**
 * Fetches code when it is first wanted, and answers it from then on. For what must answer a click at once:
 * React holds back whatever it had to suspend for by a third of a second.
 */
export function useLazyModule<Module>(lazy: LazyModule<Module>, wanted: boolean): Module | null {
  const [outcome, setOutcome] = useState<{ failure?: unknown } | null>(null);
  // As it was drawn: somebody else's load may end before the effect runs.
  const isMissing = wanted && !lazy.loaded;
  useEffect(() => {
    if (isMissing) {
      lazy.load().then(
        (module) => {
          lazy.loaded = module;
          setOutcome({});
        },
        (failure) => setOutcome({ failure }),
      );
    }
  }, [lazy, isMissing]);
  if (outcome && "failure" in outcome) {
    throw outcome.failure;
  }
  return lazy.loaded;
}
