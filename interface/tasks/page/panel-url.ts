import { useCallback, useEffect, useEffectEvent, useRef } from "react";
import { useLocation, useNavigate, useSearchParams } from "react-router";
import { useAddressWriter, withParams } from "../../base/address-writer";
import { useLatest } from "../../base/use-latest";
import { useTasks } from "../store/context";

export const TASK_PANEL_PARAM = "task";

/** Marks history entries that were added when the panel opened. */
export const PANEL_STATE = { taskPanel: true };

export const hasPanelState = (state: unknown): boolean =>
  typeof state === "object" && state !== null && "taskPanel" in state;

interface PanelInputs {
  active: boolean;
  urlTaskId: string | null;
  selectedId: string | null;
}

const INACTIVE: PanelInputs = { active: false, urlTaskId: null, selectedId: null };

type PanelAction = { kind: "open" | "pushUrl"; taskId: string } | { kind: "close" | "clearUrl" } | null;

/** Keeps the address and the selected task the same. If both have changed, the address counts. */
function resolveTaskPanelSync({ active, urlTaskId, selectedId }: PanelInputs, prev: PanelInputs): PanelAction {
  if (!active) {
    return prev.active && selectedId ? { kind: "close" } : null;
  }
  if (urlTaskId === selectedId) {
    return null;
  }
  if (!prev.active || urlTaskId !== prev.urlTaskId) {
    return urlTaskId ? { kind: "open", taskId: urlTaskId } : { kind: "close" };
  }
  if (selectedId !== prev.selectedId) {
    return selectedId ? { kind: "pushUrl", taskId: selectedId } : { kind: "clearUrl" };
  }
  return null;
}

/**
 * Returns a function that opens a task by changing the address. The panel has a single history entry, even if several
 * tasks are opened.
 */
export function useOpenTaskPanel(): (taskId: string) => void {
  const write = useAddressWriter();
  const isOpen = useLatest(Boolean(useSearchParams()[0].get(TASK_PANEL_PARAM)));
  return useCallback(
    (taskId) =>
      write(
        ({ params }) => withParams(params, { [TASK_PANEL_PARAM]: taskId }),
        isOpen.current ? {} : { push: { state: PANEL_STATE } },
      ),
    [write, isOpen],
  );
}

interface PanelUrlOptions {
  /** Don't add a history entry for the panel. */
  replace?: boolean;
  /** Wait until the store's list contains the task in the address. */
  listedOnly?: boolean;
}

/** For pages with a task panel, except the tasks page. "Back" closes the panel, and links can open it. */
export function useTaskPanelUrlState(
  active: boolean,
  { replace = false, listedOnly = false }: PanelUrlOptions = {},
): void {
  const { tasks, selectedId, openTask, closePanel } = useTasks();
  const [params] = useSearchParams();
  const { state } = useLocation();
  const navigate = useNavigate();
  const write = useAddressWriter();
  const writeTask = useOpenTaskPanel();
  const namedId = (active && params.get(TASK_PANEL_PARAM)) || null;
  const mayOpen = !listedOnly || namedId === null || tasks.some(({ id }) => id === namedId);
  const replaceTask = (id: string | null) => write((address) => withParams(address.params, { [TASK_PANEL_PARAM]: id }));
  const prev = useRef(INACTIVE);

  const carryOut = useEffectEvent((action: PanelAction) => {
    switch (action?.kind) {
      case "open":
        return openTask(action.taskId);
      case "close":
        return closePanel();
      case "pushUrl":
        return (replace ? replaceTask : writeTask)(action.taskId);
      case "clearUrl":
        return hasPanelState(state) && !replace ? void navigate(-1) : replaceTask(null);
    }
  });
  useEffect(() => {
    // A task that is already open stays open when it leaves the list.
    const urlTaskId = mayOpen || namedId === selectedId || namedId === prev.current.urlTaskId ? namedId : null;
    const inputs = { active, urlTaskId, selectedId };
    carryOut(resolveTaskPanelSync(inputs, prev.current));
    prev.current = inputs;
  }, [active, namedId, mayOpen, selectedId]);

  useEffect(
    () => () => {
      if (prev.current.active && prev.current.selectedId) {
        closePanel();
      }
      // When a hidden page is shown again, its effects run again. Start with the address then.
      prev.current = INACTIVE;
    },
    [closePanel],
  );
}
