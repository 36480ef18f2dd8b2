import { msg } from "@shared/i18n/msg";
import { lazy, type ReactNode, Suspense, useEffect } from "react";
import { Navigate, useLocation, useSearchParams } from "react-router";
import { isBootSplashVisible, scheduleBootHandoff, setBootSplashStatus } from "../app/boot-splash";
import { buildLoginRedirectHref } from "../app/launch-path";
import { AppLaunchRedirect } from "../app/launch-redirect";
import { useAuth } from "../auth/auth-context";
import { AuthPageLayout } from "../auth/auth-page-layout";
import { EmbeddedSectionSkeleton } from "../kit";
import { AuthenticatedAppShellSkeleton, useAppShellLoadingFallback } from "../shell/layout/app-shell-skeleton";

const SessionExpiredDialog = lazy(() => import("../auth/session-expired-dialog"));

export const GuestRouteFallback = () => (
  <AuthPageLayout>
    <EmbeddedSectionSkeleton />
  </AuthPageLayout>
);

/** Nothing while the splash stands or the wait is short. */
const AppShellFallback = () =>
  useAppShellLoadingFallback(true) === "skeleton" ? <AuthenticatedAppShellSkeleton /> : null;

export function AuthenticatedRouteFallback() {
  useEffect(() => setBootSplashStatus(msg("Loading workspace…")), []);
  return <AppShellFallback />;
}

/** Signed-in users only; a guest comes back here after signing in. */
export function AuthGuard({ children }: { children: ReactNode }) {
  const { isAuthenticated, isLoading, status } = useAuth();
  const { pathname, search } = useLocation();
  if (isLoading) {
    return <AppShellFallback />;
  }
  if (!isAuthenticated) {
    return <Navigate to={buildLoginRedirectHref(pathname, search)} replace />;
  }
  return (
    <>
      {children}
      {status === "expired" && (
        <Suspense>
          <SessionExpiredDialog />
        </Suspense>
      )}
    </>
  );
}

/** Signed in or not. The page waits for nobody, so neither does the splash. */
export function PublicRoute({ children }: { children: ReactNode }) {
  useEffect(scheduleBootHandoff, []);
  return children;
}

/** Guests only; who is signed in goes on to the launch path, unless they came to add another account. */
export function GuestGuard({ children }: { children: ReactNode }) {
  const { isAuthenticated, isLoading } = useAuth();
  const [query] = useSearchParams();
  if (isLoading) {
    return isBootSplashVisible() ? null : <GuestRouteFallback />;
  }
  return isAuthenticated && query.get("addAccount") !== "1" ? <AppLaunchRedirect /> : children;
}
