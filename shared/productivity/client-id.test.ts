/*
 * Checks the form of new ids, with the platform's `crypto` and without it.
 */
import { afterEach, expect, it, vi } from "vitest";
import { createClientId, toUuid } from "./client-id";

// Without this, a replaced `crypto` would stay in place for the next test.
afterEach(() => vi.unstubAllGlobals());

it.each([
  [0, "00000000-0000-4000-8000-000000000000"],
  [255, "ffffffff-ffff-4fff-bfff-ffffffffffff"],
])("makes a valid UUID of version 4 from sixteen bytes of %i", (byte, uuid) => {
  expect(toUuid(new Uint8Array(16).fill(byte))).toBe(uuid);
});

// `getRandomValues` must be called on its own `crypto` object, hence the `bind`.
it.each([
  ["a whole cryptographic service", crypto],
  ["one without a secure context", { getRandomValues: crypto.getRandomValues.bind(crypto) }],
  ["none", undefined],
])("makes a random id with %s", (_, service) => {
  vi.stubGlobal("crypto", service);
  const ids = [createClientId(), createClientId()];
  expect(ids[0]).toMatch(/^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/);
  expect(ids[0]).not.toBe(ids[1]);
});
