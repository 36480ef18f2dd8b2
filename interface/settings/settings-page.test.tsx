// @vitest-environment jsdom
import { screen, waitFor } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { openSettings, PASSWORD_ONLY, settingsQuery } from "../testing/settings";
import { press, pressWhenShown } from "../testing/steps";

const crumbs = async () => (await screen.findByRole("navigation", { name: "Breadcrumb" })).textContent;

it.each([
  ["", "Profile", ""],
  ["panel=Security", "Profile", "panel=Security"],
  ["panel=privacy", "Privacy & data", "panel=privacy"],
  ["panel=account&returnTo=/home/tasks", "Profile", "panel=profile"],
])("the query “%s” shows %s and becomes “%s”", async (query, label, becomes) => {
  await openSettings(query);
  expect(await crumbs()).toBe(`Settings/${label}`);
  await waitFor(() => expect(settingsQuery()).toBe(becomes));
});

it("offers a new request beside the list of tickets, and keeps the topic", async () => {
  await openSettings("panel=support&category=bugs");
  await pressWhenShown("New request");
  await waitFor(() => expect(settingsQuery()).toBe("panel=support&category=bugs&create=1"));
});

it("asks for the sign-in methods and the passkey probe once, however often it opens", async () => {
  const auth = { getAuthMethods: vi.fn(async () => PASSWORD_ONLY), probeWebAuthnAvailability: vi.fn(async () => true) };
  await openSettings("panel=security&returnTo=/home/archive", { auth });
  await crumbs();
  press("Back to app");
  await pressWhenShown("Settings");
  expect(await crumbs()).toBe("Settings/Profile");
  expect(Object.values(auth).map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
});
