import { expect, it } from "vitest";
import { resolveShellKeyAction } from "./window-keys";

const packaged = { isPackaged: true, debugMode: false };

function press(keys: string, type: "keyDown" | "keyUp" = "keyDown") {
  const parts = keys.split("+");
  const held = (name: string) => parts.includes(name);
  return {
    type,
    key: parts.at(-1) ?? "",
    control: held("Ctrl"),
    meta: held("Cmd"),
    shift: held("Shift"),
    alt: held("Alt"),
  };
}

it.each([
  ["F12", "block"],
  ["Ctrl+Shift+I", "block"],
  ["Cmd+Shift+i", "block"],
  ["Ctrl+i", null],
  ["F5", "reload"],
  ["Ctrl+r", "reload"],
  ["Ctrl+F5", "hard-reload"],
  ["Ctrl+Shift+R", null],
  ["Alt+F5", null],
  ["r", null],
])("the keys %s do the right thing in a packaged build: %s", (keys, action) => {
  expect(resolveShellKeyAction(press(keys), packaged)).toBe(action);
  expect(resolveShellKeyAction(press(keys, "keyUp"), packaged)).toBeNull();
  expect(resolveShellKeyAction(press(keys), { isPackaged: false, debugMode: false })).toBeNull();
  expect(resolveShellKeyAction(press(keys), { isPackaged: true, debugMode: true })).toBeNull();
});
