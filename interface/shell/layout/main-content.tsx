import { type ReactNode, Suspense, useEffect, useState } from "react";
import { Outlet, useLocation } from "react-router";
import { scheduleBootHandoff, setBootSplashStatus } from "../../app/boot-splash";
import { ErrorBoundary } from "../../app/error-boundary";
import { Page } from "../../app/lazy-page";
import { markWorkspaceBootstrapped } from "../../data/workspace-bootstrap";
import { useWindowBarSlot, WindowBarSlotContext } from "../../kit";
import { DashboardOutletFallback } from "../routes/fallbacks";
import { homePage, insightsPage } from "../routes/table";
import { isDashboardHomePath, isDashboardInsightsPath, resolveDashboardErrorBoundaryKey } from "./route-rules";

const KEPT_PAGES = [
  { name: "home", page: homePage, isAt: isDashboardHomePath },
  { name: "insights", page: insightsPage, isAt: isDashboardInsightsPath },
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
        <KeptPage key={name} shown={isAt(pathname)}>
          <Page page={page} />
          {isAt(pathname) && handOff}
        </KeptPage>
      ))}
      {!KEPT_PAGES.some(({ isAt }) => isAt(pathname)) && (
        <PageBoundary key={resolveDashboardErrorBoundaryKey(pathname)}>
          <Outlet />
          {handOff}
        </PageBoundary>
      )}
    </>
  );
}

const PageBoundary = ({ children }: { children: ReactNode }) => (
  <ErrorBoundary fallbackTitle="This page failed to load">
    <Suspense fallback={<DashboardOutletFallback />}>{children}</Suspense>
  </ErrorBoundary>
);

/** Mounted from its first showing on. While hidden it gives up the window bar. */
function KeptPage({ shown, children }: { shown: boolean; children: ReactNode }) {
  const slot = useWindowBarSlot();
  const [kept, setKept] = useState(shown);
  if (shown && !kept) {
    setKept(true);
  }
  return (
    kept && (
      <div className="kept-page" hidden={!shown}>
        <WindowBarSlotContext value={shown ? slot : null}>
          <PageBoundary>{children}</PageBoundary>
        </WindowBarSlotContext>
      </div>
    )
  );
}

/** It shares the loading boundary with the first page, and so mounts when that page stands. */
function WorkspaceBootstrapComplete({ onComplete }: { onComplete: () => void }) {
  useEffect(() => {
    markWorkspaceBootstrapped();
    onComplete();
    setBootSplashStatus("Opening workspace…");
    scheduleBootHandoff();
  }, [onComplete]);
  return null;
}
