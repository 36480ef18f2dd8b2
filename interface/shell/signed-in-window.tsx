import type { Task } from "@shared/productivity/tasks";
import { type ReactNode, useCallback, useEffect, useState } from "react";
import { useLocation } from "react-router";
import { scheduleBootHandoff } from "../app/boot-splash";
import { useRouteDocumentTitle } from "../app/document-title";
import { resolveErrorMessage } from "../app/error-messages";
import { useTranslation } from "../app/i18n";
import { toLastOpenedRoute, writeLastOpenedRoute } from "../app/launch-path";
import { useAuth } from "../auth/auth-context";
import { readStoredLifeContext } from "../data/life-context";
import { Button, classNames, RdIcon, useCustomWindowControls, useToast, WindowControls } from "../kit";
import { fetchAllTasks } from "../tasks/store/fetch-tasks";
import { TaskList } from "../tasks/task-list";
import { TaskListSkeleton } from "../tasks/task-list-skeleton";
import "../kit/empty-state.css";
import "./layout/window.css";

export default function SignedInWindow() {
  const { activeUserId } = useAuth();
  const { pathname, search } = useLocation();
  useEffect(scheduleBootHandoff, []);
  useEffect(() => writeLastOpenedRoute(toLastOpenedRoute(pathname, search)), [pathname, search]);
  // Nothing of one account may stay on screen for the next.
  return <TasksPage key={activeUserId} />;
}

function TasksPage() {
  const { t } = useTranslation();
  const [lifeContext] = useState(readStoredLifeContext);
  const { tasks, error, reload } = useTasks(lifeContext);
  const drawsControls = useCustomWindowControls();
  useRouteDocumentTitle(t("Tasks"));

  useEffect(() => {
    document.documentElement.dataset.lifeContext = lifeContext;
  }, [lifeContext]);

  return (
    <div className="sheet sheet--window">
      <header className={classNames("window-bar", "window-drag", !drawsControls && "window-bar--system-buttons")}>
        <div className="page-head">
          <h1>{t("Tasks")}</h1>
          {tasks && tasks.length > 0 && <span className="meta">{tasks.length}</span>}
          <div className="actions">
            <SignOutButton />
          </div>
        </div>
        {drawsControls && <WindowControls />}
      </header>
      <main className="page">
        {error ? (
          <Note kind="error" title={t("Couldn't load your tasks.")} hint={error}>
            <Button onClick={reload}>{t("Try again")}</Button>
          </Note>
        ) : !tasks ? (
          <TaskListSkeleton />
        ) : tasks.length === 0 ? (
          <Note title={t("No tasks yet")} hint={t("Tasks of this workspace appear here.")} />
        ) : (
          <TaskList tasks={tasks} />
        )}
      </main>
    </div>
  );
}

function useTasks(lifeContext: ReturnType<typeof readStoredLifeContext>) {
  const [tasks, setTasks] = useState<readonly Task[] | null>(null);
  const [error, setError] = useState<string | null>(null);
  const [attempt, setAttempt] = useState(0);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another attempt loads again
  useEffect(() => {
    let wanted = true;
    fetchAllTasks(lifeContext).then(
      (loaded) => wanted && setTasks(loaded),
      (failure: unknown) => wanted && setError(resolveErrorMessage(failure, "Check your connection, then try again.")),
    );
    return () => {
      wanted = false;
    };
  }, [lifeContext, attempt]);

  const reload = useCallback(() => {
    setError(null);
    setAttempt((before) => before + 1);
  }, []);
  return { tasks, error, reload };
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

interface NoteProps {
  kind?: "error";
  title: string;
  hint: string;
  children?: ReactNode;
}

const Note = ({ kind, title, hint, children }: NoteProps) => (
  <div className={classNames("ui-empty", kind && `ui-empty--${kind}`)} role={kind && "alert"}>
    <p className="ui-empty__title">{title}</p>
    <p className="ui-empty__hint">{hint}</p>
    {children && <div className="ui-empty__actions">{children}</div>}
  </div>
);
