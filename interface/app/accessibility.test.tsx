// @vitest-environment jsdom
import { DEFAULT_ACCESSIBILITY_SETTINGS } from "@shared/account/accessibility";
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { installBridge } from "../testing/bridge";
import {
  AccessibilitySettingsRootProvider,
  applyAccessibilitySettings,
  syncAnimationSettings,
  useAccessibilitySettings,
} from "./accessibility";

const root = document.documentElement.dataset;
const setTextZoom = vi.fn();

/** Sets the system's own preferences. The returned function changes them. */
function systemPrefers(...queries: string[]) {
  let listeners: (() => void)[] = [];
  let preferred = queries;
  vi.stubGlobal("matchMedia", (query: string) => ({
    matches: preferred.some((name) => query.includes(name)),
    addEventListener: (_: string, listener: () => void) => listeners.push(listener),
    removeEventListener: () => {
      listeners = [];
    },
  }));
  return (...next: string[]) => {
    preferred = next;
    for (const listener of listeners) {
      listener();
    }
  };
}

beforeEach(() => {
  localStorage.clear();
  delete root.animationsEnabled;
  installBridge({ app: { setTextZoom, getAnimationSettings: async () => ({ animationsEnabled: true }) } });
});
afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
});

it.each([
  ["system", ["reduced-motion"], "true", undefined],
  ["system", [], "false", undefined],
  ["reduce", [], "true", "false"],
  ["full", ["reduced-motion"], "false", "true"],
] as const)("with motion %s and a system that prefers %j", (motion, preferred, reducedMotion, animationsEnabled) => {
  systemPrefers(...preferred);
  applyAccessibilitySettings({ ...DEFAULT_ACCESSIBILITY_SETTINGS, motion });
  expect([root.reducedMotion, root.animationsEnabled]).toEqual([reducedMotion, animationsEnabled]);
});

function Settings() {
  const { settings, setSettings } = useAccessibilitySettings();
  return (
    <button type="button" onClick={() => setSettings({ ...settings, motion: "reduce", fontScale: "extraLarge" })}>
      {settings.fontScale}
    </button>
  );
}

it("follows the user and the system, and keeps the user's choice", async () => {
  const changeSystem = systemPrefers();
  localStorage.setItem("tarnivex.accessibility", '{"fontScale":"huge","largerTouchTargets":true}');
  const page = (
    <AccessibilitySettingsRootProvider>
      <Settings />
    </AccessibilitySettingsRootProvider>
  );
  render(page);
  expect(root).toMatchObject({ contrast: "standard", density: "comfortable", textSize: "system" });
  expect(setTextZoom).toHaveBeenLastCalledWith(1);
  changeSystem("contrast");
  expect(root.contrast).toBe("increased");

  fireEvent.click(screen.getByRole("button"));
  expect(setTextZoom).toHaveBeenLastCalledWith(1.25);
  // A change of the system doesn't undo the user's choice.
  await act(syncAnimationSettings);
  expect(root.animationsEnabled).toBe("false");
  cleanup();
  render(page);
  expect(screen.getByRole("button").textContent).toBe("extraLarge");
});
