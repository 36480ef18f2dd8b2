// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { installBridge } from "../testing/bridge";
import { ErrorBoundary } from "./error-boundary";
import { consumeSupportErrorPrefill, parseSupportErrorPrefill } from "./support-error-prefill";
import { isSupportDockHiddenOnRoute, resolveSupportHref } from "./support-links";
import { parseSupportSearchParams } from "./support-search-params";

afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
});

function Broken({ message }: { message: string }): never {
  throw new Error(message);
}

it.each([
  ["x".repeat(800), "x".repeat(500)],
  ["", "Unexpected renderer error"],
])("logs a failed view and hands it to the support form, once", (message, reported) => {
  // jsdom can't reload a page and logs an error.
  vi.spyOn(console, "error").mockImplementation(() => {});
  const logRendererError = vi.fn(async () => null);
  installBridge({ diagnostics: { logRendererError } });
  location.hash = "#/home/insights";
  render(
    <ErrorBoundary>
      <Broken message={message} />
    </ErrorBoundary>,
  );
  expect(logRendererError).toHaveBeenCalledExactlyOnceWith(message, expect.stringContaining("Broken"));
  expect(screen.getByRole("alert").textContent).toContain("This view couldn't load.");
  fireEvent.click(screen.getByRole("link", { name: "Report this issue" }));
  expect(location.hash).toBe("#/home/settings?panel=support&category=bugs&create=1&attachLog=1");
  expect(consumeSupportErrorPrefill()).toMatchObject({
    attachLog: true,
    incident: { errorMessage: reported, viewPath: "/home/insights" },
  });
  expect(consumeSupportErrorPrefill()).toBeNull();
});

it.each([
  ["{", null],
  ['{"subject":"a"}', null],
  ['{"subject":"a","body":"","incident":{"errorMessage":" "}}', { subject: "a", body: "", attachLog: false }],
])("reads the stored report %s", (raw, prefill) => expect(parseSupportErrorPrefill(raw)).toEqual(prefill));

it("reads the address of the support panel as it was made", () => {
  const href = resolveSupportHref({ category: "bugs", ticketId: "7" });
  const search = href.slice(href.indexOf("?"));
  expect(parseSupportSearchParams(new URLSearchParams(search))).toEqual({
    category: "bugs",
    createTicket: false,
    ticketId: "7",
    attachLog: false,
  });
  expect(isSupportDockHiddenOnRoute("/home/settings", search)).toBe(true);
  expect(isSupportDockHiddenOnRoute("/home/settings", "?panel=profile")).toBe(false);
});
