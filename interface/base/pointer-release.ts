/**
 * Runs at once, or when the pointer is released if it is pressed. For changes that are made when a field loses the focus:
 * they may move the pressed control, which would then miss its click.
 */
export function onceReleased(change: () => void): void {
  if (!document.body.matches(":active")) {
    change();
    return;
  }
  const released = new AbortController();
  const finish = () => {
    released.abort();
    change();
  };
  const options = { capture: true, signal: released.signal };
  window.addEventListener("pointerup", finish, options);
  // A press that becomes a drag is cancelled.
  window.addEventListener("pointercancel", finish, options);
}
