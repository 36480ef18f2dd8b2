// @vitest-environment jsdom
import { act, renderHook } from "@testing-library/react";
import { HashRouter, MemoryRouter, useLocation, useNavigationType } from "react-router";
import { expect, it, onTestFinished } from "vitest";
import { useAddressWriter, withParams } from "./address-writer";

const twoWriters = () =>
  renderHook(
    () => ({ one: useAddressWriter(), other: useAddressWriter(), location: useLocation(), how: useNavigationType() }),
    {
      wrapper: ({ children }) => (
        <MemoryRouter initialEntries={[{ pathname: "/home/tasks", search: "?view=board&create=1", state: "kept" }]}>
          {children}
        </MemoryRouter>
      ),
    },
  ).result;

it("merges what different writers change in one tick into the same entry of the history", () => {
  const result = twoWriters();
  act(() => {
    result.current.one(({ params }) => withParams(params, { create: null, project: "p" }));
    result.current.other(({ params }) => `/home/tasks/7?${params}`);
    result.current.one(({ params }) => withParams(params, { view: "table" }));
  });
  expect(result.current).toMatchObject({
    how: "REPLACE",
    location: { pathname: "/home/tasks/7", search: "?view=table&project=p", state: "kept" },
  });
});

it("adds no entry to the history if the address stays the same", () => {
  const result = twoWriters();
  const before = result.current.location;
  act(() => result.current.one(({ params }) => withParams(params, { view: "board", task: null })));
  expect(result.current.location).toBe(before);
});

it("doesn't lead back to a page that the window has just left", () => {
  location.hash = "/home/teams/t1?invite=1";
  const { result, unmount } = renderHook(useAddressWriter, { wrapper: HashRouter });
  onTestFinished(() => {
    unmount();
    location.hash = "";
  });
  history.pushState(null, "", "#/home/teams");
  act(() => result.current(({ params }) => withParams(params, { invite: null })));
  expect(location.hash).toBe("#/home/teams");
});
