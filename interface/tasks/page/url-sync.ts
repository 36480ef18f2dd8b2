import { startTransition, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from "react";
import { NavigationType, useNavigationType, useParams, useSearchParams } from "react-router";
import { useAddressWriter } from "../../base/address-writer";
import { parseDayKey } from "../../kit/dates/days";
import { useTasks } from "../store/context";
import { buildTasksHref, readCalendarMode, readDayKey, resolveUrlView, type TasksPageMode } from "./address";

/**
 * Keeps the nearest store's view and open task in sync with the address. Returns whether the store has taken over the
 * address. Before that, it has the view of an earlier visit.
 */
export function useTasksUrlSync({ enabled = true, ...page }: TasksPageMode & { enabled?: boolean }): boolean {
  const { view, calMode, calAnchor, selectedId, formState, isInitialLoading } = useTasks();
  const [params] = useSearchParams();
  const route = useParams();
  const write = useAddressWriter();
  const urlTaskId = (enabled && (page.mode === "team" ? params.get("task") : route.taskId)) || null;

  const { arrived, applied } = useViewFromUrl(page.mode, enabled);
  const hydrate = useTaskFromUrl(urlTaskId, enabled);

  useEffect(() => {
    const opening = hydrate();
    if (!applied) {
      return;
    }
    // Keep the task in the address until the store has opened it.
    const waiting = opening || (isInitialLoading && urlTaskId !== null && urlTaskId !== selectedId);
    const taskId = waiting ? urlTaskId : formState ? null : selectedId;
    // Paint the view or the task first. The new address also redraws the window around it.
    startTransition(() =>
      write((address) => buildTasksHref(page, address.params, { view, calMode, calAnchor, taskId })),
    );
  });

  return arrived;
}

/** `applied` is state, so that it becomes true in the same render in which the store has the new view. */
function useViewFromUrl(mode: TasksPageMode["mode"], enabled: boolean) {
  const { setView, setGroupBy, setCalMode, setCalAnchor } = useTasks();
  const [params] = useSearchParams();
  const view = resolveUrlView(params.get("view"), mode);
  const calMode = readCalendarMode(params);
  const day = readDayKey(params, "date");
  const isNamed = params.has("view");
  const asked = enabled ? [view, isNamed, calMode, day].join() : null;
  const cameByLink = useNavigationType() === NavigationType.Push;
  const [taken, setTaken] = useState<string | null>(null);

  // Effects stop while a tab is hidden, and run again when it is shown.
  const wasHidden = useRef(false);
  useLayoutEffect(
    () => () => {
      wasHidden.current = true;
    },
    [],
  );

  const apply = useEffectEvent((isReturn: boolean) => {
    const isStart = mode === "team" && taken === null;
    if (isStart) {
      // Also if the address names a view, as it does after a reload.
      setGroupBy("status");
    }
    // A team's page starts with the board. Later links without a view keep the current one.
    const isUnnamed = mode === "team" && !isNamed;
    if (isUnnamed && isStart) {
      setView("board");
    } else if (!(isUnnamed && (cameByLink || isReturn))) {
      setView(view);
    }
    if (calMode) {
      setCalMode(calMode);
    }
    if (day) {
      setCalAnchor(parseDayKey(day));
    }
  });
  useLayoutEffect(() => {
    if (asked !== null) {
      apply(wasHidden.current);
    }
    wasHidden.current = false;
    setTaken(asked);
  }, [asked]);

  return { arrived: taken !== null, applied: asked !== null && taken === asked };
}

/** Returns a function that opens the task in the address once, and tells whether it has just done so. */
function useTaskFromUrl(urlTaskId: string | null, enabled: boolean): () => boolean {
  const { selectedId, isInitialLoading, getTask, openTask, loadTaskById } = useTasks();
  const handled = useRef<string | null>(null);
  /** The task that is being fetched, unless another one was opened in the meantime. */
  const awaited = useRef<string | null>(null);

  useEffect(() => {
    if (selectedId !== null || !enabled) {
      awaited.current = null;
    }
  }, [selectedId, enabled]);

  const mounted = useRef(false);
  useEffect(() => {
    mounted.current = true;
    return () => {
      mounted.current = false;
    };
  }, []);

  async function openWhenFetched(taskId: string) {
    awaited.current = taskId;
    const task = await loadTaskById(taskId);
    if (awaited.current === taskId) {
      awaited.current = null;
      if (task && mounted.current) {
        openTask(task.id);
      }
    }
  }

  return () => {
    if (urlTaskId !== null && urlTaskId !== selectedId && isInitialLoading) {
      return false;
    }
    // If this task was handled before, the user has closed it, and it is about to be removed from the address.
    const isNew = urlTaskId !== handled.current;
    handled.current = urlTaskId;
    if (urlTaskId === null || urlTaskId === selectedId || !isNew) {
      return false;
    }
    if (getTask(urlTaskId)) {
      openTask(urlTaskId);
      return true;
    }
    if (awaited.current !== urlTaskId) {
      void openWhenFetched(urlTaskId);
    }
    return false;
  };
}
