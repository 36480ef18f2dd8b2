import { type ComponentType, type ReactNode, Suspense } from "react";
import { Navigate, Route, Routes } from "react-router";
import { type LazyPage, lazyPage, Page } from "../base/lazy-page";
import { readStoredText, writeStoredText } from "../base/stored-text";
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

export const AppRoutes = () => (
  <>
    <NotificationNavigateSync />
    <Routes>
      <Route path="/" element={<Navigate to="/login" replace />} />
      <Route path="/register" element={<Navigate to="/login?mode=signup" replace />} />
      {ROUTES.map(({ path, guard: Guard, whileLoading, page }) => (
        <Route
          key={path}
          path={path}
          element={
            <Guard key={path}>
              <Suspense fallback={whileLoading}>
                <Page page={page} />
              </Suspense>
            </Guard>
          }
        />
      ))}
    </Routes>
  </>
);

const LAST_VISITOR_KEY = "tarnivex:last-visitor";

/** Loads the page that the last user would see, while the session is still being restored. */
export function preloadLikelyPage(): void {
  void (readStoredText(LAST_VISITOR_KEY) === "signedIn" ? authenticatedRoutes : loginPage).preload();
}

/** Loads the first page of this user. Never rejects. */
export async function preloadPage(who: "guest" | "signingIn" | "signedIn"): Promise<void> {
  if (who !== "signingIn") {
    writeStoredText(LAST_VISITOR_KEY, who);
  }
  await (who === "guest"
    ? loginPage.preload()
    : Promise.all([preloadAuthenticatedRoutes(authenticatedRoutes), preloadLaunchPage()]));
}
