import { expect, it } from "vitest";
import { shortcutKey } from "./shortcut-key";

it.each([
  ["Russian", "л", "KeyK", "k"],
  ["Russian, with Shift", "Т", "KeyN", "N"],
  ["Hebrew", "ח", "KeyJ", "j"],
  ["Thai, where some letters are marks", "\u0e48", "KeyJ", "j"],
  ["Greek, where a sign is in the place of a letter", ";", "KeyQ", ";"],
  ["French", "a", "KeyQ", "a"],
  ["Polish, with AltGr", "ć", "KeyC", "ć"],
  ["any", "Enter", "Enter", "Enter"],
])("on a keyboard that is %s, %j of %s is %j", (_layout, key, code, meant) => {
  expect(shortcutKey({ key, code })).toBe(meant);
});
