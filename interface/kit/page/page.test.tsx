// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { useState } from "react";
import { MemoryRouter, useLocation } from "react-router";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { notifySessionRecovered } from "../../data/session-buses";
import { useRightEdgeClaimed } from "../floating/right-edge";
import { ErrorState } from "../states/error-state";
import { DetailDialog } from "./detail-dialog";
import { DetailHeader } from "./detail-header";
import { PageHeader } from "./page-header";
import { WindowBarSlotContext } from "./window-bar-slot";

beforeEach(() => {
  document.documentElement.dataset.animationsEnabled = "false";
});
afterEach(cleanup);

function Window({ shown }: { shown: string }) {
  const [slot, setSlot] = useState<HTMLElement | null>(null);
  return (
    <>
      <nav ref={setSlot} />
      {["Today", "Insights"].map((title) => (
        <WindowBarSlotContext key={title} value={title === shown ? slot : null}>
          <main>
            <PageHeader title={title} meta={0} />
          </main>
        </WindowBarSlotContext>
      ))}
    </>
  );
}

const Where = () => <output>{useLocation().pathname}</output>;

const Dock = () => <output>{useRightEdgeClaimed() ? "aside" : "there"}</output>;

it("puts the shown page's header into the window bar and leaves the others with their pages", () => {
  const { rerender } = render(<Window shown="Today" />);
  const bar = () => screen.getByRole("navigation").textContent;
  expect(bar()).toBe("Today0");
  rerender(<Window shown="Insights" />);
  expect([bar(), screen.getAllByRole("main")[0]?.textContent]).toEqual(["Insights0", "Today0"]);
});

it("leads back with Escape, but not out of a field or from under a menu", () => {
  render(
    <MemoryRouter initialEntries={["/home/projects/p1"]}>
      <DetailHeader
        backTo="/home/projects"
        backLabel="Back to projects"
        crumbs={[]}
        current="Launch"
        menu={{ label: "More", items: [{ id: "a", label: "Archive", onSelect() {} }] }}
      />
      <input />
      <Where />
    </MemoryRouter>,
  );
  const where = () => screen.getByRole("status").textContent;
  fireEvent.keyDown(screen.getByRole("textbox"), { key: "Escape" });
  fireEvent.click(screen.getByRole("button", { name: "More" }));
  fireEvent.keyDown(screen.getByRole("menu"), { key: "Escape" });
  expect([screen.queryByRole("menu"), where()]).toEqual([null, "/home/projects/p1"]);
  fireEvent.keyDown(document.body, { key: "Escape" });
  expect(where()).toBe("/home/projects");
});

it("tells other components that a panel is open at the window's edge", () => {
  const window = (open: boolean) => (
    <>
      <DetailDialog open={open} onClose={() => {}} title="Launch" presentation="panel">
        text
      </DetailDialog>
      <Dock />
    </>
  );
  const { rerender } = render(window(true));
  const dock = () => screen.getByRole("status", { hidden: true }).textContent;
  expect(dock()).toBe("aside");
  rerender(window(false));
  expect(dock()).toBe("there");
});

it("retries everything that failed, on a press and when the connection is back", () => {
  const retries = [vi.fn(), vi.fn()];
  render(
    <>
      {retries.map((retry, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: they never change
        <ErrorState key={index} message="Offline" onRetry={retry} />
      ))}
      <ErrorState message="Gone" />
    </>,
  );
  fireEvent.click(screen.getAllByRole("button", { name: "Try again" })[0] ?? document.body);
  notifySessionRecovered();
  expect(retries.map((retry) => retry.mock.calls.length)).toEqual([2, 2]);
  expect(screen.getAllByRole("button")).toHaveLength(2);
});
