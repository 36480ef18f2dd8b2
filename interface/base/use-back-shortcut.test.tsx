// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import type { ReactNode } from "react";
import { MemoryRouter, useLocation } from "react-router";
import { afterEach, expect, it, vi } from "vitest";
import { useBackShortcut } from "./use-back-shortcut";

function Page({ children }: { children: ReactNode }) {
  useBackShortcut("/list");
  return (
    <>
      <output>{useLocation().pathname}</output>
      <input />
      {children}
    </>
  );
}

afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
});

const ALT_LEFT = { key: "ArrowLeft", altKey: true };

it.each([
  ["linux", "input", ALT_LEFT, null, "/list"],
  ["darwin", "output", ALT_LEFT, null, "/list"],
  ["darwin", "input", ALT_LEFT, null, "/item"],
  ["linux", "output", ALT_LEFT, <div key="dialog" role="dialog" aria-modal="true" />, "/item"],
  ["darwin", "output", ALT_LEFT, <div key="dialog" role="dialog" aria-modal="false" />, "/item"],
  ["linux", "output", { key: "Escape" }, null, "/list"],
  ["linux", "input", { key: "Escape" }, null, "/item"],
  ["linux", "output", { key: "Escape" }, <div key="menu" role="menu" />, "/item"],
])(
  "goes back only where nothing else needs the keys: on %s, focus in the %s, %o",
  (platform, focus, keys, overlay, path) => {
    vi.stubGlobal("app", { platform });
    render(
      <MemoryRouter initialEntries={["/item"]}>
        <Page>{overlay}</Page>
      </MemoryRouter>,
    );
    fireEvent.keyDown(document.querySelector(focus) ?? document.body, keys);
    expect(screen.getByRole("status").textContent).toBe(path);
  },
);
