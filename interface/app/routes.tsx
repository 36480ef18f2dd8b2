import { type ComponentType, type ReactNode, Suspense } from "react";
import { Navigate, Route, Routes } from "react-router";
import { AuthPageLayout } from "../kit";
import { AuthGuard, GuestGuard } from "./guards";
import { type LazyPage, lazyPage, Page } from "./lazy-page";
import { NotificationNavigateSync } from "./notification-navigate-sync";

interface Guarded {
  guard: ComponentType<{ children: ReactNode }>;
  whileLoading: ReactNode;
}

const guest: Guarded = { guard: GuestGuard, whileLoading: <AuthPageLayout /> };
const signedIn: Guarded = { guard: AuthGuard, whileLoading: null };

const loginPage = lazyPage(() => import("../auth/login-page"));
const authenticatedRoutes = lazyPage(() => import("../shell/signed-in-window"));

/** In the order in which they are tried. Each page is fetched when it is first shown. */
const ROUTES: readonly (Guarded & { path: string; page: LazyPage })[] = [
  { path: "/login", ...guest, page: loginPage },
  { path: "*", ...signedIn, page: authenticatedRoutes },
];

export const AppRoutes = () => (
  <>
    <NotificationNavigateSync />
    <Routes>
      <Route path="/" element={<Navigate to="/login" replace />} />
      {ROUTES.map(({ path, guard: Guard, whileLoading, page }) => (
        <Route
          key={path}
          path={path}
          element={
            <Guard>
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

/** The first page that this user will see, ahead of its use. */
export function preloadPage(who: "guest" | "signedIn"): void {
  (who === "guest" ? loginPage : authenticatedRoutes).preload();
}
