import { type ComponentType, lazy, type ReactNode, Suspense } from "react";
import { Navigate, Route, Routes } from "react-router";
import { AuthPageLayout } from "../kit";
import { AuthGuard, GuestGuard } from "./guards";
import { NotificationNavigateSync } from "./notification-navigate-sync";

interface Guarded {
  guard: ComponentType<{ children: ReactNode }>;
  whileLoading: ReactNode;
}

const guest: Guarded = { guard: GuestGuard, whileLoading: <AuthPageLayout /> };
const signedIn: Guarded = { guard: AuthGuard, whileLoading: null };

const loadPage = {
  guest: () => import("../auth/login-page"),
  signedIn: () => import("../shell/signed-in-window"),
};

/** In the order in which they are tried. Each page is fetched when it is first shown. */
const ROUTES: readonly (Guarded & { path: string; Page: ComponentType })[] = [
  { path: "/login", ...guest, Page: lazy(loadPage.guest) },
  { path: "*", ...signedIn, Page: lazy(loadPage.signedIn) },
];

export const AppRoutes = () => (
  <>
    <NotificationNavigateSync />
    <Routes>
      <Route path="/" element={<Navigate to="/login" replace />} />
      {ROUTES.map(({ path, guard: Guard, whileLoading, Page }) => (
        <Route
          key={path}
          path={path}
          element={
            <Guard>
              <Suspense fallback={whileLoading}>
                <Page />
              </Suspense>
            </Guard>
          }
        />
      ))}
    </Routes>
  </>
);

/** Ahead of its first use. A failure is left to the page itself, which asks again. */
export function preloadPage(who: keyof typeof loadPage): void {
  loadPage[who]().catch(() => {});
}
