/** The first argument of every event; some of them ask whether the usual thing may happen. */
export class ShellEvent {
  defaultPrevented = false;

  preventDefault(): void {
    this.defaultPrevented = true;
  }
}
