/** What a test may tell a shell that it started with `child_process.fork`. */
export type ShellControl =
  | { type: "focus" }
  | { type: "blur" }
  | { type: "online"; online: boolean }
  /** The computer wakes from its sleep. */
  | { type: "resume" }
  /** What the next save dialog answers. Without it, or with null, the user cancels. */
  | { type: "savePath"; path: string | null }
  /** Answers the last notification by a button, or with null by a click on it. */
  | { type: "answerNotification"; action: number | null };

/** What the shell tells the test that started it. */
export type ShellReport =
  /** Where Playwright can attach to the browser. */
  | { type: "debugger"; address: string }
  /** Addresses are only reported, never opened. */
  | { type: "openedOutside"; url: string }
  | { type: "errorBox"; title: string; content: string }
  | { type: "notification"; title: string; body: string; actions: string[] }
  | { type: "saveDialog"; defaultPath: string; filters: { name: string; extensions: string[] }[] };

let report: ((report: ShellReport) => void) | null = null;

/** Called by the launcher alone: a unit test's own process has a parent too, which knows nothing of this. */
export function connectTest(follow: (control: ShellControl) => void): void {
  if (process.send) {
    report = (message) => process.send?.(message);
    process.on("message", follow);
  }
}

/** Answers whether a test listens. */
export function reportToTest(message: ShellReport): boolean {
  report?.(message);
  return report !== null;
}
