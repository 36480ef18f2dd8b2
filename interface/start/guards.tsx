import { msg } from "@shared/i18n/msg";
import { lazy, type ReactNode, Suspense, useEffect } from "react";
import { Navigate, useLocation, useSearchParams } from "react-router";
import { isBootSplashVisible, scheduleBootHandoff, setBootSplashStatus } from "../app/boot-splash";
import { buildLoginRedirectHref } from "../app/launch-path";
import { AppLaunchRedirect } from "../app/launch-redirect";
import { useAuth } from "../auth/auth-context";
import { AuthPageLayout } from "../auth/auth-page-layout";
import { EmbeddedSectionSkeleton } from "../kit/states/skeleton";
import { AuthenticatedAppShellSkeleton, useAppShellLoadingFallback } from "../shell/layout/app-shell-skeleton";

const SessionExpiredDialog = lazy(() => import("../auth/session-expired-dialog"));

export const GuestRouteFallback = () => (
  <AuthPageLayout>
    <EmbeddedSectionSkeleton />
  </AuthPageLayout>
);

/** Shows nothing during the splash and for short waits. */
const AppShellFallback = () =>
  useAppShellLoadingFallback(true) === "skeleton" ? <AuthenticatedAppShellSkeleton /> : null;

export function AuthenticatedRouteFallback() {
  useEffect(() => setBootSplashStatus(msg("Loading workspace…")), []);
  return <AppShellFallback />;
}

/** Only for signed-in users. Guests return here after signing in. */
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

/** For everyone. Doesn't wait for the session. */
export function PublicRoute({ children }: { children: ReactNode }) {
  useEffect(scheduleBootHandoff, []);
  return children;
}

/** Only for guests. Signed-in users are redirected, unless they want to add another account. */
export function GuestGuard({ children }: { children: ReactNode }) {
  const { isAuthenticated, isLoading } = useAuth();
  const [query] = useSearchParams();
  if (isLoading) {
    return isBootSplashVisible() ? null : <GuestRouteFallback />;
  }
  const leaves = isAuthenticated && query.get("addAccount") !== "1";
  return (
    <>
      {/* The redirect follows after a paint, which would show an empty window. */}
      {(!leaves || !isBootSplashVisible()) && children}
      {leaves && <AppLaunchRedirect />}
    </>
  );
}
