import { useEffect, useState } from "react";

export interface LazyModule<Module> {
  load: () => Promise<Module>;
  loaded: Module | null;
}

export const lazyModule = <Module>(load: () => Promise<Module>): LazyModule<Module> => ({ load, loaded: null });

/** Loads code before it is needed. Errors are ignored here, since the code is loaded again when it is needed. */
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
 * Loads code when it is first `wanted`, and returns it from then on. Use it where a click needs an immediate reaction:
 * React would delay a suspended component by a third of a second.
 */
export function useLazyModule<Module>(lazy: LazyModule<Module>, wanted: boolean): Module | null {
  const [outcome, setOutcome] = useState<{ failure?: unknown } | null>(null);
  // As of this render: another component may finish loading the module before the effect runs.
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
