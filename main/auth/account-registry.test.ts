import { expect, it } from "vitest";
import {
  nextActiveUserIdAfterRemoval,
  normalizeAccountRegistry,
  removeAccountFromRegistry,
  storedAccountSummaryFromUser,
  upsertAccountInRegistry,
} from "./account-registry";
import { createUser } from "./testing";

const account = (number: number) =>
  storedAccountSummaryFromUser(createUser(number), `2026-01-0${number}T00:00:00.000Z`);
const { id: first } = createUser(1);
const { id: second } = createUser(2);
const { id: sixth } = createUser(6);
const six = { activeUserId: first, accounts: [1, 2, 3, 4, 5, 6].map(account) };

it("remembers the five most recent accounts, with one of them active", () => {
  const { activeUserId, accounts } = normalizeAccountRegistry(six);
  expect([activeUserId, accounts]).toEqual([sixth, [6, 5, 4, 3, 2].map(account)]);
  expect(normalizeAccountRegistry({ ...six, activeUserId: second }).activeUserId).toBe(second);
});

it("moves a known account to the front instead of adding it again", () => {
  const before = { activeUserId: second, accounts: [account(2), account(1)] };
  const used = { ...account(1), lastUsedAt: "2026-02-01T00:00:00.000Z" };
  expect(upsertAccountInRegistry(before, used)).toEqual({ activeUserId: first, accounts: [used, account(2)] });
});

it.each([
  ["the active account", second, first],
  ["another one", first, second],
])("knows which account is active after %s was removed", (_case, removed, active) => {
  const before = { activeUserId: second, accounts: [account(2), account(1)] };
  expect(removeAccountFromRegistry(before, removed).activeUserId).toBe(active);
  expect(nextActiveUserIdAfterRemoval(before, removed)).toBe(active);
});
