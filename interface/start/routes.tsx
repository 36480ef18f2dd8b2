import { type ComponentType, type ReactNode, Suspense } from "react";
import { Navigate, useLocation, useRoutes } from "react-router";
import { type LazyPage, lazyPage, Page } from "../base/lazy-page";
import { readStoredText, writeStoredText } from "../base/stored-text";
import { getScopedStorageUserId } from "../data/scoped-storage";
import { AuthenticatedRouteFallback, AuthGuard, GuestGuard, GuestRouteFallback, PublicRoute } from "./guards";
import { NotificationNavigateSync } from "./notification-navigate-sync";
import { preloadAuthenticatedRoutes, preloadLaunchPage } from "./preload-routes";

interface Guarded {
  guard: ComponentType<{ children: ReactNode }>;
  whileLoading: ReactNode;
}

const guest: Guarded = { guard: GuestGuard, whileLoading: <GuestRouteFallback /> };
const anyone: Guarded = { guard: PublicRoute, whileLoading: <GuestRouteFallback /> };
const signedIn: Guarded = { guard: AuthGuard, whileLoading: <AuthenticatedRouteFallback /> };

const loginPage = lazyPage(() => import("../auth/login-page"));
const authenticatedRoutes = lazyPage(() => import("../shell/routes/authenticated-routes"));

/** The first match is used. Each page is loaded when it is first shown. */
const ROUTES: readonly (Guarded & { path: string; page: LazyPage })[] = [
  { path: "/login", ...guest, page: loginPage },
  { path: "/forgot-password", ...anyone, page: lazyPage(() => import("../auth/email-links/forgot-password-page")) },
  { path: "/reset-password", ...anyone, page: lazyPage(() => import("../auth/email-links/reset-password-page")) },
  { path: "/verify-email", ...anyone, page: lazyPage(() => import("../auth/email-links/verify-email-page")) },
  { path: "/invite", ...anyone, page: lazyPage(() => import("../teams/joining/invite-page")) },
  // Only in development builds.
  ...(COMPILED_FOR_PACKAGING
    ? []
    : [{ path: "/controls/:group?", ...anyone, page: lazyPage(() => import("../kit/gallery/gallery-page")) }]),
  { path: "*", ...signedIn, page: authenticatedRoutes },
];

// Always the same elements, so that another address doesn't redraw what it has in common with the last one.
const ELEMENTS: readonly { path: string; element: ReactNode }[] = [
  { path: "/", element: <Navigate to="/login" replace /> },
  { path: "/register", element: <Navigate to="/login?mode=signup" replace /> },
  ...ROUTES.map(({ path, guard: Guard, whileLoading, page }) => ({
    path,
    element: (
      <Guard key={path}>
        <Suspense fallback={whileLoading}>
          <Page page={page} />
        </Suspense>
      </Guard>
    ),
  })),
];

/** Compares what precedes the first parameter. */
const mayMatch = (path: string, pathname: string) =>
  path === "*" || pathname.toLowerCase().startsWith(path.replace(/\/:.*/, ""));

export function AppRoutes() {
  const { pathname } = useLocation();
  // The router compiles all its routes again whenever the address changes, so it only gets those that may match.
  const page = useRoutes(ELEMENTS.filter(({ path }) => mayMatch(path, pathname)));
  return (
    <>
      <NotificationNavigateSync />
      {page}
    </>
  );
}

/** Contains the id of the user who was signed in last, or "guest". */
const LAST_VISITOR_KEY = "tarnivex:last-visitor";
const GUEST = "guest";

/** Loads the page that the last user would see, while the session is still being restored. */
export function preloadLikelyPage(): void {
  const visitor = readStoredText(LAST_VISITOR_KEY) ?? GUEST;
  void (visitor === GUEST
    ? loginPage.preload()
    : Promise.all([authenticatedRoutes.preload(), preloadLaunchPage(visitor)]));
}

/** Loads the first page of this user. Never rejects. */
export async function preloadPage(who: "guest" | "signingIn" | "signedIn"): Promise<void> {
  if (who !== "signingIn") {
    writeStoredText(LAST_VISITOR_KEY, getScopedStorageUserId() ?? GUEST);
  }
  await (who === "guest"
    ? loginPage.preload()
    : Promise.all([preloadAuthenticatedRoutes(authenticatedRoutes), preloadLaunchPage()]));
}
