/** Keeps a form from being sent twice: a second press comes before any state has changed. */
export function createSubmitLock() {
  let locked = false;
  return {
    /** False while a submit is under way. */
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
