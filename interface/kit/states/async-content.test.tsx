// @vitest-environment jsdom

import { cleanup, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { pass } from "../../testing/steps";
import { AsyncContent } from "./async-content";

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const content = (loading: boolean, options = {}) => (
  <AsyncContent loading={loading} fallback="skeleton" {...options}>
    tasks
  </AsyncContent>
);

it("shows no skeleton for a short load", () => {
  const { rerender } = render(content(true, { showDelay: 300 }));
  pass(100);
  expect(screen.queryByText("skeleton")).toBeNull();
  rerender(content(false, { showDelay: 300 }));
  pass(1000);
  expect(screen.getByText("tasks").dataset.visible).toBe("true");
  expect(screen.queryByText("skeleton")).toBeNull();
});

it("keeps a skeleton long enough to be seen", () => {
  const { rerender } = render(content(true, { minVisible: 400 }));
  expect(screen.getByRole("status").textContent).toBe("Loading");
  expect(screen.queryByText("tasks")).toBeNull();
  pass(100);
  rerender(content(false, { minVisible: 400 }));
  pass(299);
  expect(screen.getByText("tasks").dataset.visible).toBe("false");
  pass(1);
  expect(screen.getByText("tasks").dataset.visible).toBe("true");
  pass(1000);
  expect(screen.queryByText("skeleton")).toBeNull();
});
