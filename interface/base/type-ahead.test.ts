// @vitest-environment jsdom
import { fireEvent } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { ignoreStrayKeys } from "./stray-keys";
import { typeAhead } from "./type-ahead";

it("puts letters into the field that opens after them, also if the keys to save it came too early", async () => {
  ignoreStrayKeys();
  const onShortcut = vi.fn();
  window.addEventListener("keydown", onShortcut);
  // The command palette has returned the focus to it.
  const behind = document.body.appendChild(document.createElement("textarea"));
  behind.focus();
  typeAhead();
  fireEvent.keyDown(behind, { key: "A" });
  fireEvent.keyDown(behind, { key: "Enter", ctrlKey: true });
  fireEvent.keyDown(behind, { key: "b" });
  behind.dataset.beneath = "";
  const field = document.body.appendChild(document.createElement("input"));
  field.focus();
  await Promise.resolve();
  expect(field.value).toBe("Ab");
  expect(onShortcut).not.toHaveBeenCalled();
  // Unless the key is prevented, its letter is typed.
  expect(fireEvent.keyDown(field, { key: "c" })).toBe(true);
});
