import { expect, it } from "vitest";
import { decode, encode } from "./clone";

const cross = (value: unknown) => decode(JSON.parse(JSON.stringify(encode(value))));

const shared = { id: "one" };

it.each([
  ["a plain record", { title: "Plan", done: false, parent: null, order: 1.5, tags: ["a"] }],
  ["undefined, alone and inside", [undefined, { due: undefined }]],
  ["numbers that JSON has no word for", [Number.NaN, Number.POSITIVE_INFINITY, -0, 12n]],
  ["dates, invalid ones too", { due: new Date(86_400_000), broken: new Date(Number.NaN) }],
  ["maps and sets in each other", new Map<unknown, unknown>([[new Set([1]), { when: new Date(0) }]])],
  ["bytes, of a view only what it shows", [new Uint8Array([9, 1, 2, 255]).subarray(1), new Uint8Array([7]).buffer]],
  ["wider numbers", new Float64Array([0.5, -3])],
  ["an error", new TypeError("openAtLogin must be a boolean")],
  ["an object that stands twice", [shared, shared]],
  ["a key that every object inherits", JSON.parse('{"__proto__": {"admin": true}, "due": []}')],
  ["the same key beside something that JSON can't carry", { ...JSON.parse('{"a": {"__proto__": 1}}'), due: undefined }],
])("copies %s between the page and the main process", (_name, value) => {
  expect(cross(value)).toStrictEqual(value);
});

it("copies objects that contain themselves", () => {
  const task: { title: string; self?: unknown } = { title: "Loop" };
  task.self = task;
  const copy = cross(task);
  expect(copy).not.toBe(task);
  expect(copy).toHaveProperty("self", copy);
});

it.each([
  ["a function", { save: () => {} }],
  ["a symbol", Symbol("x")],
  ["a promise", [Promise.resolve()]],
])("refuses to copy %s between the page and the main process", (_name, value) => {
  expect(() => encode(value)).toThrow("An object could not be cloned.");
});
