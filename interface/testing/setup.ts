import { afterAll } from "vitest";

// Longer limits for tests of the interface, because compiling its pages takes long on a busy machine.
if (typeof document !== "undefined") {
  const { cleanup, configure } = await import("@testing-library/react");
  configure({ asyncUtilTimeout: 30_000 });
  // Otherwise what the last test has drawn, and its timers, outlive the document.
  afterAll(cleanup);
}
