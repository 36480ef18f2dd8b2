// @vitest-environment jsdom
import { act, cleanup, render } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { clearClientDataCaches } from "../data/client-caches";
import { Announcer, announce } from "./announcer";

afterEach(() => {
  cleanup();
  clearClientDataCaches();
  vi.useRealTimers();
});

const region = () => document.querySelector("[aria-live]");
const texts = () => Array.from(region()?.children ?? [], ({ textContent }) => textContent);

it("keeps a text until screen readers have noticed it, although others follow at once, and says the same one again", () => {
  vi.useFakeTimers();
  render(<Announcer />);
  act(() => {
    announce("Report, 1 of 3");
    announce("3 results");
  });
  act(() => announce("3 results"));
  expect(texts()).toEqual(["Report, 1 of 3", "3 results", "3 results"]);
  const before = region()?.lastElementChild;
  vi.advanceTimersByTime(2000);
  act(() => announce("3 results"));
  expect(texts()).toEqual(["3 results"]);
  expect(region()?.lastElementChild).not.toBe(before);
});
