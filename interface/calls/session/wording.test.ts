import { expect, it } from "vitest";
import { formatCallClock } from "./labels";
import { classifyCameraError, resolveScreenShareErrorMessage } from "./media-issues";

const START = "2026-03-12T09:00:00.000Z";

it.each([
  [START, 59, "0:59"],
  [START, 3600, "1:00:00"],
  [START, 3725, "1:02:05"],
  [START, -30, "0:00"],
  ["never", 59, "0:00"],
])("a call that began at %s reads after %i seconds %s", (startedAt, seconds, clock) =>
  expect(formatCallClock(startedAt, Date.parse(START) + seconds * 1000)).toBe(clock),
);

const ownCause = new Error("odd");
ownCause.cause = ownCause;

it.each([
  [{ name: "NotReadableError", cause: { name: "NotAllowedError" } }, "in_use"],
  [{ cause: new Error("Access DENIED") }, "permission_denied"],
  [new Error("Could not start video source"), "in_use"],
  [{ name: "AbortError" }, "timeout"],
  [{ name: "NotFoundError", message: "getUserMedia failed" }, "unsupported"],
  [ownCause, "unknown"],
  [null, "unknown"],
])("a camera that fails with %o counts as %s", (failure, issue) => expect(classifyCameraError(failure)).toBe(issue));

it.each([
  [{ name: "NotAllowedError" }, "Screen share cancelled"],
  [{ name: "NotFoundError" }, "No screen or window was available to share"],
  [new Error("Not supported"), "Screen sharing is not supported in this environment"],
  ["denied", "fallback"],
])("a share that fails with %o reads %s", (failure, message) =>
  expect(resolveScreenShareErrorMessage(failure, "fallback")).toBe(message),
);
