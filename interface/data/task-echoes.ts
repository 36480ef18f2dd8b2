import { registerClearableCache } from "./client-caches";
import { dispatchTasksDataChanged } from "./data-events";

/** How long after its answer a write's event is still expected. */
export const ECHO_WAIT_MS = 2000;

/**
 * The service announces every write of a task, this window's own too, and names neither the task nor who wrote it. So
 * they are counted: an event for which an own write waits is probably its echo, and any further one is news.
 */
const awaited = new Set<{ teamId: string | null }>();
registerClearableCache(() => awaited.clear());

/** Goes around the request of every write to a task. */
export async function withTaskEcho<Answer>(teamId: string | null, request: Promise<Answer>): Promise<Answer> {
  const echo = { teamId };
  awaited.add(echo);
  try {
    const answer = await request;
    setTimeout(() => awaited.delete(echo), ECHO_WAIT_MS);
    return answer;
  } catch (failure) {
    // What passed for its echo told of a change that no answer has brought.
    if (!awaited.delete(echo)) {
      dispatchTasksDataChanged({ teamId: teamId ?? undefined, force: true, origin: "elsewhere" });
    }
    throw failure;
  }
}

/** Asked once for each event, as it arrives. */
export function takeTaskEcho(teamId: string | null): boolean {
  const echo = [...awaited].find((other) => other.teamId === teamId);
  return echo !== undefined && awaited.delete(echo);
}
