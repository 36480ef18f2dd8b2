import { useCallback } from "react";
import { createPath, type Location, parsePath, useLocation, useNavigate } from "react-router";
import { useLatest } from "./use-latest";

export interface Address {
  pathname: string;
  /** A copy that may be changed. */
  params: URLSearchParams;
}

/** Returns a new query for the same page, a whole new address, or null to change nothing. */
type AddressChange = (current: Address) => URLSearchParams | string | null;

interface WriteOptions {
  /** Adds an entry to the history, with this state. Without it, the current entry is replaced and keeps its state. */
  push?: { state: unknown };
}

/** The new address after a change. The router only reports it with the next render. */
const written = new WeakMap<Location, Pick<Location, "pathname" | "search" | "state">>();

/** Effects of a page may still run after another page has opened. They must not lead back. */
const hasLeft = (pathname: string): boolean =>
  window.location.hash !== "" && parsePath(window.location.hash.slice(1)).pathname !== pathname;

export const hrefOf = (pathname: string, params: URLSearchParams): string =>
  createPath({ pathname, search: params.toString() });

/**
 * The only way to change the address of the current page. Several changes at the same moment are combined, while the
 * router's own setter would only keep the last one. A change without effect doesn't navigate.
 */
export function useAddressWriter(): (change: AddressChange, options?: WriteOptions) => void {
  const latest = useLatest({ location: useLocation(), navigate: useNavigate() });
  return useCallback(
    (change, { push } = {}) => {
      const { location, navigate } = latest.current;
      const current = written.get(location) ?? location;
      if (hasLeft(current.pathname)) {
        return;
      }
      const changed = change({ pathname: current.pathname, params: new URLSearchParams(current.search) });
      const href = changed instanceof URLSearchParams ? hrefOf(current.pathname, changed) : changed;
      if (href === null || href === hrefOf(current.pathname, new URLSearchParams(current.search))) {
        return;
      }
      const { state } = push ?? current;
      written.set(location, { pathname: current.pathname, search: "", ...parsePath(href), state });
      void navigate(href, { replace: !push, state });
    },
    [latest],
  );
}

/** Returns a copy with these parameters set, or removed if null. Existing parameters keep their position. */
export function withParams(params: URLSearchParams, values: Record<string, string | null>): URLSearchParams {
  const changed = new URLSearchParams(params);
  for (const [name, value] of Object.entries(values)) {
    if (value === null) {
      changed.delete(name);
    } else {
      changed.set(name, value);
    }
  }
  return changed;
}
