// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { PaneResizeHandle } from "./pane-resize-handle";
import {
  DASHBOARD_SIDEBAR_RESIZE,
  NOTES_LIST_PANE_RESIZE,
  type PaneSizePreset,
  SUPPORT_TICKET_THREAD_HEIGHT_RESIZE,
  TEAMS_INFO_SIDEBAR_RESIZE,
  TEAMS_VOICE_PANEL_HEIGHT_RESIZE,
} from "./pane-size";
import { readPaneSize } from "./stored-pane-size";
import { usePaneResize } from "./use-pane-resize";

beforeEach(() => localStorage.clear());
afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
});

it.each([
  [DASHBOARD_SIDEBAR_RESIZE, null, 236],
  [SUPPORT_TICKET_THREAD_HEIGHT_RESIZE, null, 520],
  [SUPPORT_TICKET_THREAD_HEIGHT_RESIZE, "tall", 560],
  [TEAMS_VOICE_PANEL_HEIGHT_RESIZE, "", 420],
  [NOTES_LIST_PANE_RESIZE, "500", 420],
  [NOTES_LIST_PANE_RESIZE, "100", 220],
  [NOTES_LIST_PANE_RESIZE, "250.5", 251],
] as const)("$0.storageKey with $1 stored begins at $2", (preset, stored, size) => {
  if (stored !== null) {
    localStorage.setItem(preset.storageKey, stored);
  }
  expect(readPaneSize(preset)).toBe(size);
});

function Pane({ preset, edge }: { preset: PaneSizePreset; edge: "start" | "end" }) {
  const { size, handleProps } = usePaneResize(preset, edge);
  return (
    <>
      <output>{size}</output>
      <PaneResizeHandle {...handleProps} ariaLabel="Resize" />
    </>
  );
}

function resize(
  preset: PaneSizePreset,
  edge: "start" | "end",
  moved: { clientX?: number; clientY?: number },
  button = 0,
  end = "pointerup",
) {
  render(<Pane preset={preset} edge={edge} />);
  const handle = screen.getByRole("separator");
  handle.setPointerCapture = () => {};
  handle.releasePointerCapture = () => {};
  const point = (type: string, init: MouseEventInit) =>
    fireEvent(handle, new MouseEvent(type, { bubbles: true, ...init }));
  point("pointerdown", { button });
  point("pointermove", moved);
  const whileDragged = localStorage.getItem(preset.storageKey);
  point(end, moved);
  return [Number(screen.getByRole("status").textContent), whileDragged, localStorage.getItem(preset.storageKey)];
}

it("changes a pane's width with the pointer, and stores it when released", () => {
  expect(resize(TEAMS_INFO_SIDEBAR_RESIZE, "start", { clientX: -40 })).toEqual([340, null, "340"]);
  cleanup();
  expect(resize(NOTES_LIST_PANE_RESIZE, "end", { clientX: 40 }, 2)).toEqual([280, null, null]);
  cleanup();
  expect(resize(NOTES_LIST_PANE_RESIZE, "end", { clientX: 40 }, 0, "pointercancel")).toEqual([320, null, "320"]);
});

it.each([
  [600, 480],
  [300, 280],
])("leaves room in a window %i high", (height, size) => {
  vi.stubGlobal("innerHeight", height);
  const preset = SUPPORT_TICKET_THREAD_HEIGHT_RESIZE;
  expect(resize(preset, "end", { clientY: 900 })[0]).toBe(size);
  fireEvent.doubleClick(screen.getByRole("separator"));
  expect(localStorage.getItem(preset.storageKey)).toBe(String(size));
});
