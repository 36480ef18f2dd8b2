/** Keeps a form from being sent twice. State would change too late for a quick second click. */
export function createSubmitLock() {
  let locked = false;
  return {
    /** Returns false while a submit is running. */
    tryAcquire(): boolean {
      const acquired = !locked;
      locked = true;
      return acquired;
    },
    release() {
      locked = false;
    },
  };
}
