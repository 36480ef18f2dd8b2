import { msg } from "@shared/i18n/msg";
import { type ReactNode, Suspense, useEffect, useReducer } from "react";
import { Outlet, useLocation } from "react-router";
import { scheduleBootHandoff, setBootSplashStatus } from "../../app/boot-splash";
import { ErrorBoundary } from "../../app/error-boundary";
import { Page } from "../../base/lazy-page";
import { markWorkspaceBootstrapped } from "../../data/workspace-bootstrap";
import { Kept } from "../../kit/page/kept";
import { resolveDashboardRouteFallback } from "../routes/fallbacks";
import { findPage, pageAt } from "../routes/pages";
import { isDashboardHomePath, isDashboardInsightsPath, resolveDashboardErrorBoundaryKey } from "./route-rules";

const KEPT_PAGES = [
  { name: "home", page: pageAt("/home"), isAt: isDashboardHomePath },
  { name: "insights", page: pageAt("/home/insights"), isAt: isDashboardInsightsPath },
];

interface DashboardMainContentProps {
  bootstrapped: boolean;
  onBootstrapped: () => void;
}

export function DashboardMainContent({ bootstrapped, onBootstrapped }: DashboardMainContentProps) {
  const { pathname } = useLocation();
  const handOff = !bootstrapped && <WorkspaceBootstrapComplete onComplete={onBootstrapped} />;
  return (
    <>
      {KEPT_PAGES.map(({ name, page, isAt }) => (
        <KeptPage key={name} shown={isAt(pathname)} onError={onBootstrapped}>
          <Page page={page} />
          {isAt(pathname) && handOff}
        </KeptPage>
      ))}
      {!KEPT_PAGES.some(({ isAt }) => isAt(pathname)) && (
        <PageBoundary key={resolveDashboardErrorBoundaryKey(pathname)} onError={onBootstrapped}>
          <Outlet />
          {handOff}
        </PageBoundary>
      )}
    </>
  );
}

interface PageBoundaryProps {
  /** Called if the first page fails. Otherwise the placeholder would cover its error message. */
  onError: () => void;
  children: ReactNode;
}

function PageBoundary({ onError, children }: PageBoundaryProps) {
  const [, renderAgain] = useReducer((renders: number) => renders + 1, 0);
  return (
    <ErrorBoundary fallbackTitle={msg("This page failed to load")} onError={onError}>
      <Suspense fallback={<DashboardOutletFallback onArrival={renderAgain} />}>{children}</Suspense>
    </ErrorBoundary>
  );
}

/** Reports when the page has loaded, because React would keep the placeholder for 300 ms. */
function DashboardOutletFallback({ onArrival }: { onArrival: () => void }) {
  const { pathname } = useLocation();
  useEffect(() => void findPage(pathname)?.preload().then(onArrival), [pathname, onArrival]);
  return resolveDashboardRouteFallback(pathname);
}

function KeptPage({ shown, ...page }: PageBoundaryProps & { shown: boolean }) {
  return (
    <Kept shown={shown}>
      <div className="kept-page">
        <PageBoundary {...page} />
      </div>
    </Kept>
  );
}

/** Placed inside the page's loading boundary, so it is mounted together with the first page. */
function WorkspaceBootstrapComplete({ onComplete }: { onComplete: () => void }) {
  useEffect(() => {
    markWorkspaceBootstrapped();
    onComplete();
    setBootSplashStatus(msg("Opening workspace…"));
    scheduleBootHandoff();
  }, [onComplete]);
  return null;
}
