// @vitest-environment jsdom
import { act, cleanup, render } from "@testing-library/react";
import { Link, MemoryRouter, useLocation } from "react-router";
import { afterEach, expect, it, vi } from "vitest";
import { useCurrentRowInSight } from "./window-hooks";

afterEach(cleanup);

function Sidebar() {
  const { pathname } = useLocation();
  useCurrentRowInSight();
  return (
    <div className="sidebar">
      <nav className="sidebar__nav">
        {pathname === "/channel" && (
          <Link aria-current="page" to="/channel">
            General
          </Link>
        )}
        <Link to="/search">Search</Link>
      </nav>
    </div>
  );
}

it("leaves the sidebar where it is when the page was left before its row could be measured", async () => {
  vi.useFakeTimers();
  const { container, getByText } = render(<Sidebar />, {
    wrapper: ({ children }) => <MemoryRouter initialEntries={["/channel"]}>{children}</MemoryRouter>,
  });
  const list = container.querySelector("nav");
  if (!list) {
    throw new Error("No list");
  }
  list.scrollTop = 300;
  vi.spyOn(list, "getBoundingClientRect").mockReturnValue(new DOMRect(0, 50, 200, 400));
  act(() => getByText("Search").click());
  vi.runAllTimers();
  expect(list.scrollTop).toBe(300);
  vi.useRealTimers();
});
