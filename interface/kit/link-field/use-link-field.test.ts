// @vitest-environment jsdom
import { act, renderHook, screen } from "@testing-library/react";
import { createElement } from "react";
import { expect, it, vi } from "vitest";
import { ToastProvider } from "../toasts/toast-provider";
import { checkLinkInput } from "./link-check";
import { type LinkAddResult, useLinkField } from "./use-link-field";

function setUp(existing: string[] = []) {
  let answer: (outcome: LinkAddResult) => void;
  const add = vi.fn((_url: string) => new Promise<LinkAddResult>((resolve) => (answer = resolve)));
  const onAdded = vi.fn();
  let isOpen = true;
  const check = (value: string) =>
    checkLinkInput(value, {
      atLimit: existing.length >= 2,
      parse: (url) => (url.startsWith("https://good.") ? { url } : null),
      isDuplicate: ({ url }) => existing.includes(url),
      messages: { limit: "Full", invalid: "Invalid", duplicate: "Twice", ok: () => "Fine" },
    });
  const { result, rerender } = renderHook(
    () => useLinkField({ check, invalidHint: "Hint", add, isFieldError: (code) => code === "OF_LINK", onAdded }),
    { wrapper: ({ children }) => createElement(ToastProvider, null, isOpen && children) },
  );
  const settle = (outcome: LinkAddResult) => act(async () => answer(outcome));
  const close = () => {
    isOpen = false;
    rerender();
  };
  return {
    result,
    rerender,
    close,
    add,
    onAdded,
    settle,
    type: (text: string) => act(() => result.current.setValue(text)),
  };
}

const refusal = (code: string, url?: unknown): LinkAddResult => ({ ok: false, code, message: "No", details: { url } });

it("tells of a duplicate at once, and of an invalid text only when the field is left", () => {
  const { result, type } = setUp(["https://good.example"]);
  type("good.example");
  expect(result.current).toMatchObject({ error: "Twice", canSubmit: false });
  type("bad");
  expect(result.current).toMatchObject({ error: null, hint: "Hint" });
  act(() => result.current.onBlur());
  expect(result.current).toMatchObject({ error: "Invalid", hint: null });
});

it("sends the completed link once, and doesn't take it for a duplicate or the limit when it arrives", async () => {
  const existing = ["https://good.first"];
  const { result, rerender, add, onAdded, settle, type } = setUp(existing);
  type(" good.example ");
  act(() => {
    result.current.submit();
    result.current.submit();
  });
  existing.push("https://good.example");
  rerender();
  await settle({ ok: true });
  expect(add.mock.calls).toEqual([["https://good.example"]]);
  expect(onAdded).toHaveBeenCalledOnce();
  expect(result.current).toMatchObject({ error: null, banner: null, canSubmit: false });
});

it("lets a link be sent again whose answer was lost, though it is there by now", async () => {
  const existing: string[] = [];
  const { result, rerender, add, settle, type } = setUp(existing);
  type("good.example");
  act(() => result.current.submit());
  await settle(refusal("NETWORK_ERROR"));
  existing.push("https://good.example");
  rerender();
  expect(result.current).toMatchObject({ error: null, canSubmit: true });
  act(() => result.current.submit());
  expect(add).toHaveBeenCalledTimes(2);
});

it("empties the field after adding a link, but keeps text that was typed meanwhile", async () => {
  const { result, onAdded, settle, type } = setUp();
  for (const [typedSince, left] of [
    [null, ""],
    ["good.second", "good.second"],
  ] as const) {
    type("good.example");
    onAdded.mockImplementation(result.current.reset);
    act(() => result.current.submit());
    if (typedSince) {
      type(typedSince);
    }
    await settle({ ok: true });
    expect(result.current.value).toBe(left);
  }
});

it.each([
  ["submit", refusal("OF_LINK", "Not this one"), { error: "Not this one", banner: null }],
  ["submit", refusal("OF_LINK", ["a list"]), { error: "No", banner: null }],
  ["submit", refusal("OTHER"), { error: null, banner: "No" }],
  ["pick", refusal("OF_LINK"), { error: null, banner: "No" }],
])("a failed %s (%#) is told in its place, and typing clears only the field", async (how, failure, shown) => {
  const { result, add, settle, type } = setUp();
  type("good.example");
  act(() => (how === "pick" ? result.current.pick(() => add("picked")) : result.current.submit()));
  await settle(failure);
  expect(result.current).toMatchObject({ ...shown, canSubmit: true });
  type("good.example/2");
  expect(result.current).toMatchObject({ error: null, banner: shown.banner });
});

it("adds nothing at the limit", () => {
  const { result, add } = setUp(["a", "b"]);
  act(() => result.current.pick(() => add("picked")));
  expect(add).not.toHaveBeenCalled();
  expect(result.current.banner).toBe("Full");
});

it.each<LinkAddResult>([{ ok: true }, refusal("OF_LINK", "Too late")])(
  "closes nothing once its dialog is gone, and tells of a failure all the same: %j",
  async (outcome) => {
    const { result, close, onAdded, settle, type } = setUp();
    type("good.example");
    act(() => result.current.submit());
    close();
    await settle(outcome);
    expect([onAdded.mock.calls, screen.queryByText("Too late") === null]).toEqual([[], outcome.ok]);
  },
);
