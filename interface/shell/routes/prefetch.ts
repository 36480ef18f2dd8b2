import { teamHref } from "@shared/links/routes";
import { usePointedLinks } from "../../app/routes/pointed-links";
import { findPage } from "./pages";

const started = new Set<string>();

const normalizeRoutePathname = (route: string) => route.split("?", 1)[0] ?? route;

/** Loads the code of a page before it is opened. For controls that aren't links. */
export function prefetchRouteChunk(route: string): void {
  const pathname = normalizeRoutePathname(route);
  if (!started.has(pathname)) {
    started.add(pathname);
    void findPage(pathname)?.preload();
  }
}

/** Loads a team's page together with its messages. Errors are ignored: the page tries again. */
export function prefetchTeamDetailPage(): void {
  prefetchRouteChunk(teamHref("any"));
  import("../../messaging/panel/messages-panel").catch(() => {});
}

/** Loads the code of a page when a link to it is hovered or focused. */
export const usePrefetchLinkedPages = (): void => usePointedLinks(prefetchRouteChunk);
