import { type ComponentType, type Context, createContext, createElement, type ReactNode, use } from "react";

/** Creates a context and its hook. The hook throws an error that names the missing provider. */
export function provided<Value extends object>(hook: string, provider: string): [Context<Value | null>, () => Value] {
  const Provided = createContext<Value | null>(null);
  return [
    Provided,
    () => {
      const value = use(Provided);
      if (!value) {
        throw new Error(`${hook} must be used within ${provider}`);
      }
      return value;
    },
  ];
}

export type Provider = ComponentType<{ children: ReactNode }>;

/** Nests the providers around the content, the first one outermost. */
export const withProviders = (providers: readonly Provider[], content: ReactNode): ReactNode =>
  providers.reduceRight<ReactNode>((children, provider) => createElement(provider, null, children), content);
