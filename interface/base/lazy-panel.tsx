import type { ComponentType, ReactNode } from "react";
import { type LazyModule, lazyModule, useLazyModule } from "./lazy-module";

/** A part of a page whose code is fetched on first use. It takes no props. */
export type LazyPanel = LazyModule<ComponentType>;

export const lazyPanel = <Name extends string>(
  load: () => Promise<Record<NoInfer<Name>, ComponentType>>,
  name: Name,
): LazyPanel => lazyModule<ComponentType>(async () => (await load())[name]);

export function Panel({ panel, fallback = null }: { panel: LazyPanel; fallback?: ReactNode }) {
  const Loaded = useLazyModule(panel, true);
  return Loaded ? <Loaded /> : fallback;
}
