import type { Task } from "@shared/productivity/tasks";
import { useEffect, useState } from "react";
import { useLocation } from "react-router";
import { scheduleBootHandoff } from "../app/boot-splash";
import { useRouteDocumentTitle } from "../app/document-title";
import { resolveErrorMessage } from "../app/error-messages";
import { useTranslation } from "../app/i18n";
import { toLastOpenedRoute, writeLastOpenedRoute } from "../app/launch-path";
import { useAuth } from "../auth/auth-context";
import { onTasksDataChanged } from "../data/data-events";
import { LifeContextProvider, useLifeContext } from "../data/life-context";
import { SyncProvider } from "../data/sync-provider";
import { useStaleResource } from "../data/use-stale-resource";
import {
  Button,
  classNames,
  EmptyState,
  ErrorState,
  RdIcon,
  useCustomWindowControls,
  useToast,
  WindowControls,
} from "../kit";
import { fetchPersonalTasks, personalTaskListCache } from "../tasks/store/list-caches";
import { TaskList } from "../tasks/task-list";
import { TaskListSkeleton } from "../tasks/task-list-skeleton";
import "./layout/window.css";

export default function SignedInWindow() {
  const { activeUserId } = useAuth();
  const { pathname, search } = useLocation();
  useEffect(scheduleBootHandoff, []);
  useEffect(() => writeLastOpenedRoute(toLastOpenedRoute(pathname, search)), [pathname, search]);
  // Nothing of one account may stay on screen for the next.
  return (
    <LifeContextProvider key={activeUserId}>
      <SyncProvider>
        <TasksPage />
      </SyncProvider>
    </LifeContextProvider>
  );
}

const NO_TASKS: readonly Task[] = [];

function TasksPage() {
  const { t } = useTranslation();
  const { context } = useLifeContext();
  const {
    data: tasks,
    hasLoaded,
    error,
    isUnavailable,
    refresh,
  } = useStaleResource({
    cache: personalTaskListCache,
    key: context,
    initial: NO_TASKS,
    fetcher: () => fetchPersonalTasks(context),
    resolveError: (failure) => resolveErrorMessage(failure, "Check your connection, then try again."),
    invalidateOn: onTasksDataChanged,
    shouldHandle: (change) => !change?.teamId && (change?.lifeContext ?? context) === context,
  });
  const drawsControls = useCustomWindowControls();
  useRouteDocumentTitle(t("Tasks"));

  return (
    <div className="sheet sheet--window">
      <header className={classNames("window-bar", "window-drag", !drawsControls && "window-bar--system-buttons")}>
        <div className="page-head">
          <h1>{t("Tasks")}</h1>
          {tasks.length > 0 && <span className="meta">{tasks.length}</span>}
          <div className="actions">
            <SignOutButton />
          </div>
        </div>
        {drawsControls && <WindowControls />}
      </header>
      <main className="page">
        {isUnavailable && error ? (
          <ErrorState title={t("Couldn't load your tasks.")} message={error} onRetry={refresh} />
        ) : !hasLoaded ? (
          <TaskListSkeleton />
        ) : tasks.length === 0 ? (
          <EmptyState title={t("No tasks yet")} hint={t("Tasks of this workspace appear here.")} />
        ) : (
          <TaskList tasks={tasks} />
        )}
      </main>
    </div>
  );
}

function SignOutButton() {
  const { t } = useTranslation();
  const { logout } = useAuth();
  const { toast } = useToast();
  const [busy, setBusy] = useState(false);

  const signOut = async () => {
    setBusy(true);
    try {
      await logout();
    } catch (failure) {
      toast.error(resolveErrorMessage(failure, "Couldn't sign out. Try again."));
    }
    setBusy(false);
  };
  return (
    <Button variant="ghost" disabled={busy} onClick={() => void signOut()}>
      <RdIcon name="logout" size="sm" />
      {t("Sign out")}
    </Button>
  );
}
