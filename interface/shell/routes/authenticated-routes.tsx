import { type ComponentType, Fragment, type ReactNode, useMemo } from "react";
import { type RouteObject, useLocation, useRoutes } from "react-router";
import { AppLaunchRedirect } from "../../app/launch-redirect";
import { findRoutePattern, type RoutePattern } from "../../app/routes/table";
import { Page } from "../../base/lazy-page";
import { CompanyGate } from "../../company/gate";
import { useOptionalCommandPalette } from "../../inbox/palette/context";
import { NotFoundPage } from "../../kit/states/not-found-page";
import { DashboardLayout, DashboardProviders } from "../layout/providers";
import { resolveDashboardRouteFallback } from "./fallbacks";
import { pageAt } from "./pages";

function UnknownPage() {
  const palette = useOptionalCommandPalette();
  return <NotFoundPage onSearch={palette ? () => palette.setOpen(true) : undefined} />;
}

const CompanyPage = ({ children }: { children: ReactNode }) => (
  <CompanyGate skeleton={resolveDashboardRouteFallback(useLocation().pathname)}>{children}</CompanyGate>
);

// Always the same elements, so that another page doesn't redraw the whole window.
const providers = <DashboardProviders />;
const layout = <DashboardLayout />;

const group = (
  root: string,
  pages: readonly RoutePattern[],
  Gate: ComponentType<{ children: ReactNode }> = Fragment,
): RouteObject => ({
  path: root,
  caseSensitive: true,
  // Without a `key`, so that both groups of routes share the same mounted window.
  element: layout,
  children: [
    ...pages
      .filter((path) => path.startsWith(root))
      .map((path) => ({
        ...(path === root ? { index: true } : { path, caseSensitive: true }),
        element: (
          <Gate>
            <Page page={pageAt(path)} />
          </Gate>
        ),
      })),
    { path: "*", element: <UnknownPage /> },
  ],
});

function routesTo(page: RoutePattern | undefined): RouteObject[] {
  const pages = page ? [page] : [];
  const groups = [group("/home", pages), group("/company/:rootTeamId", pages, CompanyPage)];
  return [
    { element: providers, children: groups.filter(({ path = "" }) => !page || page.startsWith(path)) },
    { path: "*", element: <AppLaunchRedirect /> },
  ];
}

/** The router only gets the current page: it compiles all its routes again whenever the address changes. */
export default function AuthenticatedRoutes() {
  const current = findRoutePattern(useLocation().pathname);
  return useRoutes(useMemo(() => routesTo(current), [current]));
}
