import { teamHref } from "@shared/links/routes";
import { usePointedLinks } from "../../app/routes/pointed-links";
import { findPage } from "./pages";

const started = new Set<string>();

const normalizeRoutePathname = (route: string) => route.split("?", 1)[0] ?? route;

/** Fetches the code of the page at an address, once. For what leads there without being a link. */
export function prefetchRouteChunk(route: string): void {
  const pathname = normalizeRoutePathname(route);
  if (!started.has(pathname)) {
    started.add(pathname);
    void findPage(pathname)?.preload();
  }
}

/** The team's page with its messages, which is where most visits to a team lead. A failure is left to the page. */
export function prefetchTeamDetailPage(): void {
  prefetchRouteChunk(teamHref("any"));
  import("../../messaging/panel/messages-panel").catch(() => {});
}

/** Any link of the window fetches its page's code when it is pointed at or focused. */
export const usePrefetchLinkedPages = (): void => usePointedLinks(prefetchRouteChunk);
