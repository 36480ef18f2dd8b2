import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from "react";
import { NavigationType, useNavigationType, useParams, useSearchParams } from "react-router";
import { useAddressWriter } from "../../base/address-writer";
import { parseDayKey } from "../../kit/dates/days";
import { useTasks } from "../store/context";
import { buildTasksHref, readCalendarMode, readDayKey, resolveUrlView, type TasksPageMode } from "./address";

/**
 * Keeps the nearest store's view and open task in the address, and follows the address where it changes.
 * Answers whether the store has taken the address over: until then it holds the view of an earlier visit.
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
    // The address keeps a task that the store has yet to open.
    const waiting = opening || (isInitialLoading && urlTaskId !== null && urlTaskId !== selectedId);
    const taskId = waiting ? urlTaskId : formState ? null : selectedId;
    write((address) => buildTasksHref(page, address.params, { view, calMode, calAnchor, taskId }));
  });

  return arrived;
}

/** `applied` is state, so it turns true in the very render in which the store holds what the address asked for. */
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

  // Effects end while a kept tab is hidden, and run again when it returns.
  const wasHidden = useRef(false);
  useLayoutEffect(
    () => () => {
      wasHidden.current = true;
    },
    [],
  );

  const apply = useEffectEvent((isReturn: boolean) => {
    // A team opens on its board. A link that names no view ("New task", a notification) keeps the one on show,
    // and so does the return from another tab.
    const isUnnamed = mode === "team" && !isNamed;
    if (isUnnamed && taken === null) {
      setView("board");
      setGroupBy("status");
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

/** Answers a step that opens the address's task, once, and tells whether it has just asked the store to. */
function useTaskFromUrl(urlTaskId: string | null, enabled: boolean): () => boolean {
  const { selectedId, isInitialLoading, getTask, openTask, loadTaskById } = useTasks();
  const handled = useRef<string | null>(null);
  /** The task being fetched, as long as nothing else was opened or asked for. */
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
    // One that was handled before is about to leave the address: the user has closed it or opened another.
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
