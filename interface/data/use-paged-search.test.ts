// @vitest-environment jsdom
import { act, renderHook } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { type Page, type PageRequest, SEARCH_DEBOUNCE_MS, usePagedSearch } from "./use-paged-search";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

function setUp() {
  // Keeps the requests in the order they were sent, so that a test can answer them in another
  // order. Index 0 is the search for the empty text, which starts on mount.
  const asked: (PageRequest & { resolve: (page: Page<string>) => void; reject: (failure: unknown) => void })[] = [];
  const { result, rerender } = renderHook(
    (props) =>
      usePagedSearch({
        ...props,
        maxQueryLength: 10,
        keyOf: (item: string) => item,
        fallbacks: { first: "No first page", more: "No next page" },
        fetchPage: (request) =>
          new Promise<Page<string>>((resolve, reject) => asked.push({ ...request, resolve, reject })),
      }),
    { initialProps: { scope: "one", query: "" } },
  );
  return {
    result,
    rerender,
    asked,
    // The async `act` lets the promise callbacks run, so the hook has settled before the test goes
    // on.
    answer: (index: number, items: string[], nextCursor: string | null = null) =>
      act(async () => asked[index]?.resolve({ items, nextCursor })),
    fail: (index: number) => act(async () => asked[index]?.reject({ code: "FIGMA_RATE_LIMITED", message: "" })),
    search(query: string) {
      rerender({ scope: "one", query });
      act(() => void vi.advanceTimersByTime(SEARCH_DEBOUNCE_MS));
    },
  };
}

it("searches when the typing pauses, and drops the answer to an older search", async () => {
  const { result, rerender, asked, answer, search } = setUp();
  // "d" is never asked for, because " dock " replaces it before 300 ms have passed.
  rerender({ scope: "one", query: "d" });
  expect(result.current.pending).toBe(true);
  search(" dock ");
  expect(asked.map(({ q }) => q)).toEqual([undefined, "dock"]);
  await answer(1, ["dock"]);
  // The effect for "dock" has already cleaned up the one that sent request 0, so this answer
  // changes nothing.
  await answer(0, ["all"]);
  expect(result.current).toMatchObject({ items: ["dock"], loading: false, pending: false, hasQuery: true });
});

it("keeps the items when a further page fails, and lists an item of two pages once", async () => {
  const { result, asked, answer, fail } = setUp();
  await answer(0, ["a", "b"], "2");
  act(() => result.current.loadMore());
  await fail(1);
  expect(result.current).toMatchObject({ items: ["a", "b"], errorCode: "FIGMA_RATE_LIMITED", loadingMore: false });
  // The failure kept `nextCursor`, so cursor "2" is asked for again. Of its answer only "c" is
  // added, since "b" is already listed.
  act(() => result.current.loadMore());
  await answer(2, ["b", "c"]);
  expect(asked[2]?.cursor).toBe("2");
  expect(result.current).toMatchObject({ items: ["a", "b", "c"], nextCursor: null, error: null });
});

it("drops a further page that is answered after a new search", async () => {
  const { result, answer, search } = setUp();
  await answer(0, ["a"], "2");
  act(() => result.current.loadMore());
  search("dock");
  // The old items stay, but without a cursor `loadMore` does nothing until the new search is
  // answered.
  expect(result.current).toMatchObject({ items: ["a"], loading: true, nextCursor: null });
  await answer(2, ["dock"]);
  // Dropped because the state is no longer the object that `loadMore` had set.
  await answer(1, ["b"]);
  expect(result.current.items).toEqual(["dock"]);
});

it("doesn't search another scope for the text that was just emptied, and empties the list when it fails", async () => {
  const { result, rerender, asked, answer, fail, search } = setUp();
  search("dock");
  await answer(1, ["dock"]);
  // Scope and text change in one render. An emptied text counts at once, so "dock" is not searched
  // for in scope "two".
  rerender({ scope: "two", query: "" });
  await fail(2);
  expect(asked.map(({ q }) => q)).toEqual([undefined, "dock", undefined]);
  expect(result.current).toMatchObject({ items: [], errorCode: "FIGMA_RATE_LIMITED" });
});
