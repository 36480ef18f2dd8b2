import { useSyncExternalStore } from "react";
import { createBus } from "./bus";

/** State outside of React. A handler can immediately read what the previous one has set. */
export interface StateCell<State> {
  get: () => State;
  /** Doesn't notify anyone if the values are the same. */
  set: (part: Partial<State>) => void;
  subscribe: (listener: () => void) => () => void;
  isHeard: () => boolean;
}

export function createStateCell<State extends object>(initial: State): StateCell<State> {
  const { subscribe, isHeard, notify } = createBus();
  let state = initial;
  return {
    get: () => state,
    set(part) {
      if (Object.entries(part).some(([field, value]) => Reflect.get(state, field) !== value)) {
        state = { ...state, ...part };
        notify();
      }
    },
    subscribe,
    isHeard,
  };
}

export const useStateCell = <State>(cell: StateCell<State>): State => useSyncExternalStore(cell.subscribe, cell.get);
