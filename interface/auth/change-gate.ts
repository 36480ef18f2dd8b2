import type { AuthSessionChange } from "@shared/ipc/session";

/**
 * A new session is pushed before the request that caused it is answered. Taken at once it would redraw the window under
 * the caller, who is about to open a route with it. So pushes wait until the answer says whether they are still needed.
 */
export function createChangeGate(apply: (change: AuthSessionChange) => void) {
  let running = 0;
  let heldBack: AuthSessionChange | null = null;
  return {
    receive(change: AuthSessionChange): void {
      if (running > 0) {
        heldBack = change;
      } else {
        apply(change);
      }
    },
    /** `takesOver` says whether the caller takes the session from this answer. */
    async hold<Answer>(request: () => Promise<Answer>, takesOver: (answer: Answer) => boolean): Promise<Answer> {
      let isTaken = false;
      running += 1;
      try {
        const answer = await request();
        isTaken = takesOver(answer);
        return answer;
      } finally {
        running -= 1;
        if (running === 0) {
          const change = heldBack;
          heldBack = null;
          if (change && !isTaken) {
            apply(change);
          }
        }
      }
    },
  };
}

export type ChangeGate = ReturnType<typeof createChangeGate>;
