// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { MemoryRouter, useLocation, useNavigate } from "react-router";
import { afterEach, expect, it, vi } from "vitest";
import { useProductivityCreateFromUrl, useProductivityEditFromUrl } from "./address-requests";
import { showPageHeaderCreateAction, showPersonalPageCreateBar } from "./personal-page-shell";

afterEach(cleanup);

const opened = vi.fn();

function Goals({ items }: { items: { id: string }[] }) {
  const { pathname, search } = useLocation();
  const navigate = useNavigate();
  useProductivityCreateFromUrl(() => opened("new"));
  useProductivityEditFromUrl({
    param: "goal",
    parseId: (params) => params.get("goal"),
    items,
    isLoading: items.length === 0,
    openEdit: ({ id }) => opened(id),
    closeEdit() {},
  });
  return (
    <button type="button" onClick={() => void navigate(-1)}>
      {pathname + search}
    </button>
  );
}

it("opens what an address asks for once, as soon as it is loaded", () => {
  const page = (...ids: string[]) => (
    <MemoryRouter initialEntries={["/home", "/home/goals?create=1", "/home/goals?goal=g2&sort=new"]} initialIndex={2}>
      <Goals items={ids.map((id) => ({ id }))} />
    </MemoryRouter>
  );
  const { rerender } = render(page());
  const address = () => screen.getByRole("button").textContent;
  expect([opened.mock.calls, address()]).toEqual([[], "/home/goals?goal=g2&sort=new"]);
  rerender(page("g1"));
  expect(opened).not.toHaveBeenCalled();
  rerender(page("g1", "g2"));
  expect([opened.mock.calls, address()]).toEqual([[["g2"]], "/home/goals?sort=new"]);
  fireEvent.click(screen.getByRole("button"));
  expect([opened.mock.calls, address()]).toEqual([[["g2"], ["new"]], "/home/goals"]);
  fireEvent.click(screen.getByRole("button"));
  expect([opened.mock.calls.length, address()]).toEqual([2, "/home"]);
});

it("offers to create where there is something, or soon will be", () => {
  const cases = [false, true].flatMap((embedded) =>
    [false, true].flatMap((loading) => [0, 2].map((count) => [embedded, loading, count] as const)),
  );
  const tell = (shows: typeof showPersonalPageCreateBar) => cases.map((args) => Number(shows(...args))).join("");
  expect([tell(showPersonalPageCreateBar), tell(showPageHeaderCreateAction)]).toEqual(["01110100", "01110101"]);
});
