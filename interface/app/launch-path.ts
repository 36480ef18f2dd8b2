import {
  DESKTOP_START_ON_LAUNCH_OPTIONS,
  isStartOnLaunchOption,
  isValidDesktopLastOpenedPath,
  resolveDesktopLaunchPath,
  type StartOnLaunchOption,
} from "@shared/links/launch-path";
import { readStoredText, writeStoredText } from "../base/stored-text";
import { readScopedStorageItem, writeScopedStorageItem } from "../data/scoped-storage";
import { matchesAuthenticatedRoute } from "./routes/table";

const LAST_OPENED_ROUTE_KEY = "tarnivex:last-opened-route";
const START_ON_LAUNCH_KEY = "tarnivex:start-on-launch";

/** They open a dialog over the page, which should not come back at the next start. */
const TRANSIENT_PARAMETERS = ["create", "edit"];

/** Two leading slashes would lead to another host. */
export function getSafeRedirect(value: string | null | undefined): string | null {
  const target = value?.trim() ?? "";
  return target.startsWith("/") && !target.startsWith("//") ? target : null;
}

export function buildLoginRedirectHref(pathname: string, search = ""): string {
  const target = getSafeRedirect(pathname + search);
  return !target || target === "/login" || target.startsWith("/login?")
    ? "/login"
    : `/login?redirect=${encodeURIComponent(target)}`;
}

/** A page that the client still has. */
function isLaunchable(route: string): boolean {
  const [pathname = ""] = route.split("?", 1);
  return isValidDesktopLastOpenedPath(route) && matchesAuthenticatedRoute(pathname);
}

/** The route to remember for a location, if it is one to come back to. */
export function toLastOpenedRoute(pathname: string, search: string): string | null {
  const query = new URLSearchParams(search);
  for (const name of TRANSIENT_PARAMETERS) {
    query.delete(name);
  }
  const route = query.size > 0 ? `${pathname}?${query}` : pathname;
  return isLaunchable(route) ? route : null;
}

export function readLastOpenedRoute(): string | null {
  const stored = readScopedStorageItem(LAST_OPENED_ROUTE_KEY);
  return stored !== null && isLaunchable(stored) ? stored : null;
}

export function writeLastOpenedRoute(route: string | null): void {
  if (route !== null && isLaunchable(route)) {
    writeScopedStorageItem(LAST_OPENED_ROUTE_KEY, route);
  }
}

export const LAUNCH_OPTIONS = DESKTOP_START_ON_LAUNCH_OPTIONS.map(({ id, label }) => ({ value: id, label }));

export function readStartOnLaunchPreference(): StartOnLaunchOption {
  const stored = readStoredText(START_ON_LAUNCH_KEY);
  return isStartOnLaunchOption(stored) ? stored : "last-opened";
}

export const writeStartOnLaunchPreference = (option: StartOnLaunchOption): void =>
  writeStoredText(START_ON_LAUNCH_KEY, option);

export const resolveAppLaunchPath = (
  launchOption = readStartOnLaunchPreference(),
  lastPath = readLastOpenedRoute(),
): string => resolveDesktopLaunchPath(launchOption, lastPath !== null && isLaunchable(lastPath) ? lastPath : null);

/** Where the window is, also for code outside the router. */
export const resolveRendererRoutePath = (
  hash = location.hash,
  pathname = location.pathname,
  search = location.search,
): string => hash.replace(/^#/, "").trim() || pathname + search;
