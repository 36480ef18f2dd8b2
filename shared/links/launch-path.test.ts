import { expect, it } from "vitest";
import { resolveDesktopLaunchPath } from "./launch-path";

it.each([
  ["/home/tasks?view=board", "/home/tasks?view=board"],
  ["/company/7", "/company/7"],
  ["/company/", "/home"],
  ["/homes", "/home"],
  ["/home/tasks#top", "/home"],
  ["/home/../login", "/home"],
  ["/home?back=..", "/home?back=.."],
  [null, "/home"],
])("the client was closed on the page %s and starts on %s", (last, path) =>
  expect(resolveDesktopLaunchPath("last-opened", last)).toBe(path),
);
