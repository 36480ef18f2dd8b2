import { capitalize } from "@shared/common/capitalize";
import type { LifeContext } from "@shared/common/life-context";
import { msg } from "@shared/i18n/msg";
import { type ReactNode, useEffect, useMemo, useState } from "react";
import { t, useTranslation } from "../base/i18n";
import { provided } from "../base/provided";
import { readScopedStorageItem, writeScopedStorageItem } from "./scoped-storage";
import { subscribeAccountSessionReset } from "./session-buses";

export const LIFE_CONTEXT_SESSION_KEY = "tarnivex:life-context";
export const LIFE_CONTEXT_DEFAULT_KEY = "tarnivex:default-life-context";

export const LIFE_CONTEXT_SHORT_LABELS = { personal: msg("Personal"), business: msg("Business") } as const;
export const LIFE_CONTEXT_WORKSPACE_LABELS = {
  personal: msg("Personal workspace"),
  business: msg("Business workspace"),
} as const;
export const lifeContextColors = { personal: "#2563eb", business: "#0891b2" } as const;

export const isLifeContext = (value: string | null): value is LifeContext =>
  value === "personal" || value === "business";

function readContext(key: string): LifeContext | null {
  const stored = readScopedStorageItem(key);
  return isLifeContext(stored) ? stored : null;
}

export const readStoredDefaultLifeContext = () => readContext(LIFE_CONTEXT_DEFAULT_KEY);
export const readStoredSessionLifeContext = () => readContext(LIFE_CONTEXT_SESSION_KEY);
export const writeDefaultLifeContext = (context: LifeContext) =>
  writeScopedStorageItem(LIFE_CONTEXT_DEFAULT_KEY, context);
export const writeSessionLifeContext = (context: LifeContext) =>
  writeScopedStorageItem(LIFE_CONTEXT_SESSION_KEY, context);

/** The context to start in: the user's default, or else the one that was open last. */
export const resolveBootLifeContext = (): LifeContext =>
  readStoredDefaultLifeContext() ?? readStoredSessionLifeContext() ?? "personal";
export const readStoredLifeContext = resolveBootLifeContext;

export const formatLifeContextLabel = (lifeContext: string): string =>
  isLifeContext(lifeContext) ? t(LIFE_CONTEXT_SHORT_LABELS[lifeContext]) : capitalize(lifeContext);

export const otherLifeContext = (context: string): LifeContext => (context === "personal" ? "business" : "personal");

export const switchLifeContextActionTitle = (context: LifeContext): string =>
  context === "personal" ? t("Switch to Business") : t("Switch to Personal");

export const getPrimaryColor = (context: string): string =>
  context === "business" ? lifeContextColors.business : lifeContextColors.personal;

export interface LifeContextValue {
  context: LifeContext;
  setContext: (next: LifeContext) => void;
  defaultContext: LifeContext;
  /** Stores the default and switches to it. */
  setDefaultContext: (next: LifeContext) => void;
  label: string;
}

const [Context, useLifeContext] = provided<LifeContextValue>("useLifeContext", "LifeContextProvider");

export { useLifeContext };

const readContexts = () => ({ context: resolveBootLifeContext(), chosenDefault: readStoredDefaultLifeContext() });

export function LifeContextProvider({ children }: { children: ReactNode }) {
  const { t } = useTranslation();
  const [{ context, chosenDefault }, setContexts] = useState(readContexts);
  // Until the user has chosen a default, the next start opens the context that was open last.
  const defaultContext = chosenDefault ?? context;

  // Each account has its own contexts.
  useEffect(() => subscribeAccountSessionReset(() => setContexts(readContexts)), []);

  useEffect(() => {
    document.documentElement.dataset.lifeContext = context;
  }, [context]);

  const actions = useMemo(
    () => ({
      setContext(next: LifeContext) {
        setContexts(({ chosenDefault }) => ({ context: next, chosenDefault }));
        writeSessionLifeContext(next);
      },
      setDefaultContext(next: LifeContext) {
        setContexts({ context: next, chosenDefault: next });
        writeDefaultLifeContext(next);
        writeSessionLifeContext(next);
      },
    }),
    [],
  );
  const value = useMemo(
    () => ({ ...actions, context, defaultContext, label: t(LIFE_CONTEXT_WORKSPACE_LABELS[context]) }),
    [actions, context, defaultContext, t],
  );
  return <Context value={value}>{children}</Context>;
}
