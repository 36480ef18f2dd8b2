// @vitest-environment jsdom
import { expect, it } from "vitest";
import { contextBridge, passAcross } from "./context-bridge";

function expose(api: object): Record<string, (...args: unknown[]) => unknown> {
  const name = `api${Math.random()}`;
  contextBridge.exposeInMainWorld(name, api);
  return Reflect.get(globalThis, name);
}

it("gives the page a copy of the bridge that it can't change, once for each name", () => {
  const api = { platform: "linux", nested: { list: [1] } };
  contextBridge.exposeInMainWorld("frozen", api);
  api.platform = "darwin";
  const exposed: unknown = Reflect.get(globalThis, "frozen");
  expect(exposed).toEqual({ platform: "linux", nested: { list: [1] } });
  expect(() => Object.assign(Object(exposed).nested, { list: [] })).toThrow(TypeError);
  expect(() => contextBridge.exposeInMainWorld("frozen", {})).toThrow("existing property");
});

it("passes only the message of an error to the page, but all fields of a plain record", async () => {
  const failure = { code: "VALIDATION_ERROR", message: "Check the title", details: { title: ["Too long"] } };
  const api = expose({
    rejectError: () => Promise.reject(Object.assign(new RangeError(failure.message), failure)),
    rejectRecord: () => Promise.reject(failure),
    throwError: () => {
      throw Object.assign(new RangeError(failure.message), failure);
    },
  });
  const error: unknown = await Promise.resolve(api.rejectError?.()).catch((reason) => reason);
  expect(error).toBeInstanceOf(Error);
  expect(error).toMatchObject({ name: "Error", message: failure.message });
  expect(error).not.toHaveProperty("code");
  await expect(api.rejectRecord?.()).rejects.toStrictEqual(failure);
  expect(() => api.throwError?.()).toThrow(new Error(failure.message));
});

it("copies the arguments and answers of the bridge's functions, also those of listeners", () => {
  const heard: unknown[] = [];
  const held = { seen: new Date(0) };
  const api = expose({
    subscribe(listener: (value: unknown) => void) {
      listener(held);
      return () => heard.push("ended");
    },
  });
  const unsubscribe = api.subscribe?.((value: unknown) => heard.push(value));
  expect(heard).toEqual([held]);
  expect(heard[0]).not.toBe(held);
  expose({ end: unsubscribe }).end?.();
  expect(heard).toEqual([held, "ended"]);
});

it("passes files to the bridge without copying them, so that their path can be read", () => {
  const file = new File(["x"], "a.txt");
  expect(passAcross({ file })).toHaveProperty("file", file);
});
