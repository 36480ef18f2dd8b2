import { useCallback } from "react";
import { createPath, type Location, parsePath, useLocation, useNavigate } from "react-router";
import { useLatest } from "./use-latest";

export interface Address {
  pathname: string;
  /** A copy, free to be changed. */
  params: URLSearchParams;
}

/** Answers the new query of the same page, a whole new address, or null to leave all as it is. */
type AddressChange = (current: Address) => URLSearchParams | string | null;

interface WriteOptions {
  /** A new entry in the history, with this state. Otherwise the current one is replaced and keeps its state. */
  push?: { state: unknown };
}

/** What was written since a location was drawn. The router tells of it only with the next render. */
const written = new WeakMap<Location, Pick<Location, "pathname" | "search" | "state">>();

/** A page's effects can still run after the window has gone elsewhere, and must not lead it back. */
const hasLeft = (pathname: string): boolean =>
  window.location.hash !== "" && parsePath(window.location.hash.slice(1)).pathname !== pathname;

export const hrefOf = (pathname: string, params: URLSearchParams): string =>
  createPath({ pathname, search: params.toString() });

/**
 * The one way to rewrite the address of the page on show. Changes made in one tick build on each other, whoever makes
 * them, where the router's own setter lets the last one win. A change that changes nothing navigates nowhere.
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

/** A copy with these parameters set, or removed where they are null. Each keeps its place; new ones go last. */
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
