import type { Task } from "@shared/productivity/tasks";
import { useLayoutEffect, useMemo, useState } from "react";
import { resolveTaskId } from "./task-ids";

interface LeavingInputs {
  confirmed: readonly Task[];
  selectedId: string | null;
  /** A team's id or a life context. */
  workspace: string;
  onLeft: (task: Task) => void;
}

/**
 * Returns the open task when it has just left the list, for example because it no longer matches a filter. It has to
 * stay open: the user may be typing in it, and the next letters would act on the list as shortcuts.
 */
export function useTaskThatLeft({ confirmed, selectedId, workspace, onLeft }: LeavingInputs): Task | undefined {
  const openId = selectedId && resolveTaskId(selectedId);
  const listed = useMemo(() => (openId ? confirmed.find(({ id }) => id === openId) : undefined), [confirmed, openId]);
  const [last, setLast] = useState(listed);
  const isStillOpen = last?.id === openId && (last?.teamId ?? last?.lifeContext) === workspace;
  const known = listed ?? (isStillOpen ? last : undefined);
  if (known !== last) {
    setLast(known);
  }
  const left = listed ? undefined : known;
  useLayoutEffect(() => {
    if (left) {
      onLeft(left);
      setLast(undefined);
    }
  }, [left, onLeft]);
  return left;
}
