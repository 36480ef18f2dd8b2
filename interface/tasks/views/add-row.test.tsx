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

it.each<[string, () => unknown, string]>([
  ["typing on", () => fireEvent.change(screen.getByRole("textbox"), { target: { value: "Pay th" } }), "Milk Pay th"],
  ["Escape", () => fireEvent.keyDown(screen.getByRole("textbox"), { key: "Escape" }), "Milk"],
])("gives a title back that fails after %s", async (what, happen, shown) => {
  let refuse = () => {};
  const answer = new Promise((_, reject) => {
    refuse = reject;
  });
  render(<TaskAddRow draftKey={`late ${what}`} onCreate={() => answer} />);
  fireEvent.click(screen.getByRole("button"));
  fireEvent.change(screen.getByRole("textbox"), { target: { value: "Milk" } });
  enter();
  expect(field()?.value).toBe("");
  happen();
  await act(async () => refuse());
  expect(field()?.value).toBe(shown);
});
