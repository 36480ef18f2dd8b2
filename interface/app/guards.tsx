import type { ReactNode } from "react";
import { Navigate, useLocation } from "react-router";
import { useAuth } from "../auth/auth-context";
import { AuthPageLayout } from "../kit";
import { isBootSplashVisible } from "./boot-splash";
import { buildLoginRedirectHref, resolveAppLaunchPath } from "./launch-path";

export const AppLaunchRedirect = () => <Navigate to={resolveAppLaunchPath()} replace />;

/** Signed-in users only; a guest comes back here after signing in. */
export function AuthGuard({ children }: { children: ReactNode }) {
  const { isAuthenticated, isLoading } = useAuth();
  const { pathname, search } = useLocation();
  if (isLoading) {
    return null;
  }
  return isAuthenticated ? children : <Navigate to={buildLoginRedirectHref(pathname, search)} replace />;
}

/** Guests only; who is signed in goes on to the launch path. */
export function GuestGuard({ children }: { children: ReactNode }) {
  const { isAuthenticated, isLoading } = useAuth();
  if (isLoading) {
    return isBootSplashVisible() ? null : <AuthPageLayout />;
  }
  return isAuthenticated ? <AppLaunchRedirect /> : children;
}
