import type { LifeContext } from "@shared/common/life-context";
import { readScopedStorageItem } from "./scoped-storage";

export const LIFE_CONTEXT_SESSION_KEY = "tarnivex:life-context";
export const LIFE_CONTEXT_DEFAULT_KEY = "tarnivex:default-life-context";

function readContext(key: string): LifeContext | null {
  const stored = readScopedStorageItem(key);
  return stored === "personal" || stored === "business" ? stored : null;
}

/** The user's default, else the context they left. */
export const readStoredLifeContext = (): LifeContext =>
  readContext(LIFE_CONTEXT_DEFAULT_KEY) ?? readContext(LIFE_CONTEXT_SESSION_KEY) ?? "personal";
