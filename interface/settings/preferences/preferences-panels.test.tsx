// @vitest-environment jsdom
import { screen, waitFor } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { openSettings } from "../../testing/settings";
import { fill, press, pressWhenShown } from "../../testing/steps";

const savedToasts = () => screen.queryAllByText("Saved").length;

async function choose(field: string, option: string) {
  press(field, "combobox");
  await pressWhenShown(option, "option");
}

it("saves only preferences that have changed, and keeps those that were changed elsewhere", async () => {
  await openSettings("panel=preferences");
  await pressWhenShown("System");
  await choose("Default workspace", "Personal");
  await choose("Open on launch", "Last opened page");
  press("Voice activity");
  expect([savedToasts(), localStorage.getItem("tarnivex.theme")]).toEqual([0, null]);

  localStorage.setItem("tarnivex.voice.pttKey", "k");
  press("Push to talk");
  await choose("Open on launch", "Inbox");
  await choose("Default workspace", "Business");
  expect(savedToasts()).toBe(3);
  expect(document.documentElement.dataset.lifeContext).toBe("business");
  const stored = ["tarnivex.voice.inputMode", "tarnivex.voice.pttKey", "tarnivex:start-on-launch"];
  expect(stored.map((key) => localStorage.getItem(key))).toEqual(["ptt", "k", "inbox"]);
});

it('says "Saved" in the new language', async () => {
  await openSettings("panel=preferences");
  const { i18n } = await import("../../base/i18n");
  i18n.addCatalog("de", { Saved: "Gespeichert", Language: "Sprache" });
  await screen.findByText("Appearance");
  await choose("Language", "Deutsch");
  await screen.findByText("Gespeichert");
  await choose("Sprache", "Deutsch");
  await waitFor(() => expect(screen.getAllByText("Gespeichert")).toHaveLength(2));
});

it("offers launch at login only where the system has it, and keeps the switch when that fails", async () => {
  const setLaunchAtLogin = vi.fn(async (): Promise<never> => Promise.reject(new Error("No")));
  const getLaunchAtLogin = async () => ({ supported: true, openAtLogin: true });
  await openSettings("panel=preferences", { app: { platform: "darwin", getLaunchAtLogin, setLaunchAtLogin } });
  await pressWhenShown("Open at login", "switch");
  await screen.findByText("Could not change the startup setting.");
  expect(setLaunchAtLogin.mock.calls).toEqual([[false]]);
  expect(screen.getByRole("switch", { name: "Open at login" }).getAttribute("aria-checked")).toBe("true");
});

it("saves the accessibility settings with those that it doesn't show", async () => {
  localStorage.setItem("tarnivex.accessibility", JSON.stringify({ fontScale: "extraLarge", enhancedFocus: true }));
  await openSettings("panel=accessibility");
  const size = await screen.findByRole("group", { name: "Text size" });
  expect(size.querySelector("[aria-pressed=true]")).toBeNull();
  press("Increase contrast", "switch");
  press("Increase contrast", "switch");
  expect(screen.queryByText("You have unsaved changes")).toBeNull();

  press("Comfortable");
  press("Save accessibility settings");
  await screen.findByText("Accessibility settings saved");
  expect(JSON.parse(localStorage.getItem("tarnivex.accessibility") ?? "")).toMatchObject({
    fontScale: "extraLarge",
    enhancedFocus: true,
    largerTouchTargets: true,
    contrast: "system",
  });
  await waitFor(() => expect(screen.queryByText("You have unsaved changes")).toBeNull());
});

it("finds shortcuts by their words, and shows all again", async () => {
  await openSettings("panel=shortcuts");
  await screen.findByText("Command palette");
  fill("Search shortcuts", "NEW HA");
  await screen.findByText("New habit");
  expect(["Command palette", "Go to"].map((text) => screen.queryByText(text))).toEqual([null, null]);
  fill("Search shortcuts", "Go to");
  await pressWhenShown("Clear search");
  await screen.findByText("Command palette");
});
