import { registerClearableCache } from "./client-caches";
import { dispatchTasksDataChanged } from "./data-events";

/** How long after a write's answer its event may still arrive. */
export const ECHO_WAIT_MS = 2000;

/**
 * Own writes whose event has not arrived yet. The service sends an event for every write of a task, but names neither
 * the task nor the writer. So events are counted: while an own write is in this set, an event is taken for its echo.
 * Any further event is somebody else's change.
 */
const awaited = new Set<{ teamId: string | null }>();
registerClearableCache(() => awaited.clear());

/** Wraps the request of every write to a task, so that its event is recognised as an echo. */
export async function withTaskEcho<Answer>(teamId: string | null, request: Promise<Answer>): Promise<Answer> {
  const echo = { teamId };
  awaited.add(echo);
  try {
    const answer = await request;
    setTimeout(() => awaited.delete(echo), ECHO_WAIT_MS);
    return answer;
  } catch (failure) {
    // The write failed, so the event that was taken for its echo was somebody else's change.
    if (!awaited.delete(echo)) {
      dispatchTasksDataChanged({ teamId: teamId ?? undefined, force: true, origin: "elsewhere" });
    }
    throw failure;
  }
}

/** Whether an event is the echo of an own write. Call it exactly once for each event. */
export function takeTaskEcho(teamId: string | null): boolean {
  const echo = [...awaited].find((other) => other.teamId === teamId);
  return echo !== undefined && awaited.delete(echo);
}
