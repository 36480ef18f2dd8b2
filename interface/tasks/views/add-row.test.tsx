// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, it } from "vitest";
import { clearClientDataCaches } from "../../data/client-caches";
import { TaskAddRow } from "./add-row";

afterEach(cleanup);

const field = () => screen.queryByLabelText<HTMLInputElement>("New task title");
const enter = () => fireEvent.keyDown(screen.getByRole("textbox"), { key: "Enter" });

it.each<[string, () => unknown, string | undefined]>([
  ["nothing", () => {}, "Half"],
  ["Escape", () => fireEvent.keyDown(screen.getByRole("textbox"), { key: "Escape" }), undefined],
  ["a failed save", enter, "Half"],
  ["a change of account", clearClientDataCaches, undefined],
])("a typed title, %s and a return to its page", async (what, happen, shown) => {
  const row = <TaskAddRow draftKey={what} onCreate={() => Promise.reject(new Error("Refused"))} />;
  render(row);
  fireEvent.click(screen.getByRole("button"));
  fireEvent.change(screen.getByRole("textbox"), { target: { value: "Half" } });
  await act(async () => happen());
  cleanup();
  render(row);
  expect([field()?.value, document.activeElement]).toEqual([shown, document.body]);
});
