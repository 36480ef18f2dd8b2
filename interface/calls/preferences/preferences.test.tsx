// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, renderHook, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { PttKeyCapture } from "./ptt-key-capture";
import { useVoiceInputModePref, writePushToTalkKey } from "./store";

afterEach(() => {
  cleanup();
  localStorage.clear();
});

it("shows a change of the preferences in every view of them", () => {
  localStorage.setItem("tarnivex.voice.inputMode", "loud");
  const lobby = renderHook(useVoiceInputModePref).result;
  const menu = renderHook(useVoiceInputModePref).result;
  expect(menu.current).toMatchObject({ inputMode: "voice", pttKey: "v" });
  act(() => {
    lobby.current.setInputMode("ptt");
    writePushToTalkKey("K");
  });
  expect(menu.current).toMatchObject({ inputMode: "ptt", pttKey: "k" });
});

it.each([
  [["7"], ["7"], "V"],
  [["K"], ["k"], "V"],
  [["Escape"], [], "V"],
  [["F2", " ", "é"], [], "Press a key"],
])("captures %j as %j, and no shortcut hears of it", (keys, chosen, text) => {
  const onChange = vi.fn();
  const shortcut = vi.fn();
  window.addEventListener("keydown", shortcut);
  render(<PttKeyCapture pttKey="v" onChange={onChange} />);
  const button = screen.getByRole("button", { name: "Push-to-talk key V. Click to change." });
  fireEvent.click(button);
  for (const key of keys) {
    fireEvent.keyDown(button, { key });
  }
  window.removeEventListener("keydown", shortcut);
  expect([onChange.mock.calls.flat(), button.textContent, shortcut.mock.calls]).toEqual([chosen, text, []]);
});
