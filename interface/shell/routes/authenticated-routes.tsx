import { type ComponentType, Fragment, type ReactNode } from "react";
import { type RouteObject, useRoutes } from "react-router";
import { AppLaunchRedirect } from "../../app/launch-redirect";
import { AUTHENTICATED_ROUTE_PATTERNS } from "../../app/routes/table";
import { Page } from "../../base/lazy-page";
import { CompanyGate } from "../../company/gate";
import { useOptionalCommandPalette } from "../../inbox/palette/context";
import { NotFoundPage } from "../../kit";
import { DashboardLayout, DashboardProviders } from "../layout/providers";
import { pageAt } from "./pages";

function UnknownPage() {
  const palette = useOptionalCommandPalette();
  return <NotFoundPage onSearch={palette ? () => palette.setOpen(true) : undefined} />;
}

const group = (root: string, Gate: ComponentType<{ children: ReactNode }> = Fragment): RouteObject => ({
  path: root,
  caseSensitive: true,
  // Without a `key`, so that both groups of routes share the same mounted window.
  element: <DashboardLayout />,
  children: [
    ...AUTHENTICATED_ROUTE_PATTERNS.filter((path) => path.startsWith(root)).map((path) => ({
      ...(path === root ? { index: true } : { path, caseSensitive: true }),
      element: (
        <Gate>
          <Page key={path} page={pageAt(path)} />
        </Gate>
      ),
    })),
    { path: "*", element: <UnknownPage /> },
  ],
});

const ROUTES: RouteObject[] = [
  { element: <DashboardProviders />, children: [group("/home"), group("/company/:rootTeamId", CompanyGate)] },
  { path: "*", element: <AppLaunchRedirect /> },
];

export default function AuthenticatedRoutes() {
  return useRoutes(ROUTES);
}
