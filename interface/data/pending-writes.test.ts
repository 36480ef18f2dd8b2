// @vitest-environment jsdom
import { expect, it, vi } from "vitest";
import { afterPaint } from "./pending-writes";

it("goes on in a covered window, which paints nothing", async () => {
  vi.stubGlobal("requestAnimationFrame", () => 0);
  await expect(afterPaint()).resolves.toBeUndefined();
});
