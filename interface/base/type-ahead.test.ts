// @vitest-environment jsdom
import { fireEvent } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { typeAhead } from "./type-ahead";

it("puts letters into the field that opens after them, also if the keys to save it came too early", async () => {
  const onShortcut = vi.fn();
  window.addEventListener("keydown", onShortcut);
  typeAhead();
  fireEvent.keyDown(document.body, { key: "A" });
  fireEvent.keyDown(document.body, { key: "Enter", ctrlKey: true });
  fireEvent.keyDown(document.body, { key: "b" });
  const field = document.body.appendChild(document.createElement("input"));
  field.focus();
  await Promise.resolve();
  expect(field.value).toBe("Ab");
  expect(onShortcut).not.toHaveBeenCalled();
});
