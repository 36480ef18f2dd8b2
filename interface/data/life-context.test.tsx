// @vitest-environment jsdom
import { act, cleanup, renderHook } from "@testing-library/react";
import { afterEach, beforeEach, expect, it } from "vitest";
import { LifeContextProvider, resolveBootLifeContext, useLifeContext } from "./life-context";
import { setScopedStorageUserId } from "./scoped-storage";
import { notifyAccountSessionReset } from "./session-buses";

const SESSION = "tarnivex:life-context:user:u1";
const DEFAULT = "tarnivex:default-life-context:user:u1";

beforeEach(() => {
  localStorage.clear();
  setScopedStorageUserId("u1");
});
afterEach(cleanup);

it.each([
  [null, null, "personal"],
  [null, "business", "business"],
  ["personal", "business", "personal"],
  ["Business", "work", "personal"],
])("with the default %s and %s left last starts in %s", (byDefault, last, context) => {
  localStorage.setItem(DEFAULT, byDefault ?? "");
  localStorage.setItem(SESSION, last ?? "");
  expect(resolveBootLifeContext()).toBe(context);
});

it("names as the default what the next start opens, also before one was chosen", () => {
  const { result } = renderHook(useLifeContext, { wrapper: LifeContextProvider });
  act(() => result.current.setContext("business"));
  expect([result.current.defaultContext, resolveBootLifeContext()]).toEqual(["business", "business"]);
  act(() => result.current.setDefaultContext("personal"));
  act(() => result.current.setContext("business"));
  expect([result.current.defaultContext, resolveBootLifeContext()]).toEqual(["personal", "personal"]);
});

it("keeps each user's own choice", () => {
  const { result } = renderHook(useLifeContext, { wrapper: LifeContextProvider });
  act(() => result.current.setDefaultContext("business"));
  expect(result.current).toMatchObject({
    context: "business",
    defaultContext: "business",
    label: "Business workspace",
  });
  expect([localStorage.getItem(SESSION), localStorage.getItem(DEFAULT)]).toEqual(["business", "business"]);
  expect(document.documentElement.dataset.lifeContext).toBe("business");
  setScopedStorageUserId("u2");
  act(notifyAccountSessionReset);
  expect(result.current).toMatchObject({ context: "personal", defaultContext: "personal" });
});
