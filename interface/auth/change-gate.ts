import type { AuthSessionChange } from "@shared/ipc/session";

/**
 * Holds back changes of the session while a sign-in is running. The main process pushes the new session before it
 * answers the request. Applied at once, that would redraw the window before the caller has opened the right page.
 */
export function createChangeGate(apply: (change: AuthSessionChange) => void) {
  let running = 0;
  let heldBack: AuthSessionChange | null = null;
  /** Electron delivers answers and pushes separately, so the new session can arrive a moment after the answer. */
  let isDue = false;
  return {
    receive(change: AuthSessionChange): void {
      if (running > 0) {
        heldBack = change;
      } else if (!isDue || !change.user) {
        // If nobody is signed in, the new session has already ended.
        apply(change);
      }
    },
    /**
     * `takesOver` tells whether the caller applies the session from this answer. The pushed changes are then dropped.
     */
    async hold<Answer>(request: () => Promise<Answer>, takesOver: (answer: Answer) => boolean): Promise<Answer> {
      let isTaken = false;
      running += 1;
      try {
        const answer = await request();
        isTaken = takesOver(answer);
        return answer;
      } finally {
        running -= 1;
        if (isTaken) {
          isDue = true;
          setTimeout(() => {
            isDue = false;
          });
        }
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
