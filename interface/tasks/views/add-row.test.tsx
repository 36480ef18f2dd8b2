// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { clearClientDataCaches, forgetDeletedTeam } from "../../data/client-caches";
import { hasUnsavedWork } from "../../data/pending-writes";
import { TaskAddRow } from "./add-row";

afterEach(() => {
  cleanup();
  clearClientDataCaches();
});

const field = () => screen.queryByLabelText<HTMLInputElement>("New task title");
const type = (value: string) => fireEvent.change(screen.getByRole("textbox"), { target: { value } });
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

/** Sends "Milk", and returns a function that refuses it. Later titles are saved. */
function sendMilk(draftKey: string) {
  let refuse = (_failure?: unknown) => {};
  const answer = new Promise((_, reject) => {
    refuse = reject;
  });
  const onCreate = vi.fn(async (title: string) => (title === "Milk" ? answer : title));
  render(<TaskAddRow draftKey={draftKey} onCreate={onCreate} />);
  fireEvent.click(screen.getByRole("button"));
  type("Milk");
  enter();
  expect(field()?.value).toBe("");
  return { refuse: (failure?: unknown) => act(async () => refuse(failure)), titles: () => onCreate.mock.calls.flat() };
}

it("gives a title back that fails after the field was closed", async () => {
  const { refuse } = sendMilk("closed");
  fireEvent.keyDown(screen.getByRole("textbox"), { key: "Escape" });
  await refuse();
  expect(field()?.value).toBe("Milk");
});

it.each(["before", "after"])("keeps no title whose save fails %s the user is removed from its team", async (when) => {
  const { refuse } = sendMilk("title:docks");
  type("Bread");
  if (when === "before") {
    await refuse();
  }
  cleanup();
  expect(hasUnsavedWork()).toBe(true);
  forgetDeletedTeam("docks");
  await refuse({ code: "TEAM_NOT_FOUND" });
  expect(hasUnsavedWork()).toBe(false);
});

it("takes the focus again when it is opened after being left while a title is sent", async () => {
  const { refuse } = sendMilk("left");
  act(() => screen.getByRole("textbox").blur());
  expect(field()).toBeNull();
  fireEvent.click(screen.getByRole("button"));
  expect(document.activeElement).toBe(field());
  await refuse();
  expect(field()?.value).toBe("Milk");
});

it("never joins a title that fails to the one typed after it, however late the failure comes", async () => {
  const { refuse, titles } = sendMilk("later");
  type("Call mum");
  await refuse();
  expect(field()?.value).toBe("Call mum");
  enter();
  expect(field()?.value).toBe("Milk");
  expect(field()?.selectionEnd).toBe(4);
  // The next key press replaces the selected title.
  type("P");
  type("Pay");
  enter();
  expect(field()?.value).toBe("Milk");
  type("Milk!");
  await act(async () => enter());
  expect([titles(), field()?.value]).toEqual([["Milk", "Call mum", "Pay", "Milk!"], ""]);
});
