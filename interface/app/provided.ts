import { type Context, createContext, use } from "react";

/** A context and the hook that reads it, which says whose provider is missing. */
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
