export interface SubmitLock {
  /** False while a submit is under way. */
  tryAcquire: () => boolean;
  release: () => void;
  readonly locked: boolean;
}

/** Keeps a form from being sent twice: a second press comes before any state has changed. */
export function createSubmitLock(): SubmitLock {
  let locked = false;
  return {
    tryAcquire() {
      const acquired = !locked;
      locked = true;
      return acquired;
    },
    release() {
      locked = false;
    },
    get locked() {
      return locked;
    },
  };
}
