// @vitest-environment jsdom
import type { Bridge } from "@shared/ipc/bridge";
import type { UpdateStatus } from "@shared/updates";
import { act, cleanup, render, screen, waitFor } from "@testing-library/react";
import { expect, it, onTestFinished, vi } from "vitest";
import { UpdateInstallProvider } from "../../app/updates/update-install";
import { CHANGELOG_RELEASES } from "../../app/whats-new/releases";
import { WHATS_NEW_STORAGE_KEY } from "../../app/whats-new/store";
import { ToastProvider } from "../../kit/toasts/toast-provider";
import { installBridge } from "../../testing/bridge";
import { heldAnswer, press, pressWhenShown } from "../../testing/steps";
import { AboutSection } from "./about-panel";

// Only read once per window.
localStorage.setItem(WHATS_NEW_STORAGE_KEY, "0.9.0");

async function openAbout(status: UpdateStatus) {
  const updater = {
    getStatus: async () => status,
    getPreferences: async () => ({ autoDownload: true, supported: true }),
    onStatus: () => () => {},
    check: vi.fn(async (): Promise<UpdateStatus> => ({ state: "idle" })),
    download: vi.fn(async (): Promise<UpdateStatus> => ({ state: "downloaded", version: "1.1.0" })),
    setAutoDownload: vi.fn<Bridge["updater"]["setAutoDownload"]>(),
  };
  const writeClipboardText = vi.fn(async () => {});
  const getVersion = async () => CHANGELOG_RELEASES[0]?.version ?? "";
  installBridge({ updater, app: { getVersion, getVersionLabel: async () => "v1.0.0", writeClipboardText } });
  onTestFinished(cleanup);
  render(
    <ToastProvider>
      <UpdateInstallProvider>
        <AboutSection />
      </UpdateInstallProvider>
    </ToastProvider>,
  );
  await screen.findByText("Version v1.0.0");
  return { ...updater, writeClipboardText };
}

it.each([
  ["download", [0, 1], "Restart now"],
  ["check", [1, 0], "Check for updates"],
] as const)("repeats a failed %s, not another step", async (source, calls, next) => {
  const { check, download } = await openAbout({ state: "error", message: "", source });
  await pressWhenShown("Try again");
  await screen.findByRole("button", { name: next });
  expect([check.mock.calls.length, download.mock.calls.length]).toEqual(calls);
});

it("takes a change of the automatic download back when it fails", async () => {
  const { setAutoDownload } = await openAbout({ state: "idle" });
  const answer = heldAnswer<Awaited<ReturnType<typeof setAutoDownload>>>();
  setAutoDownload.mockReturnValue(answer.promise);
  const isOn = () => screen.getByRole("switch").getAttribute("aria-checked");
  await pressWhenShown("Download updates automatically", "switch");
  expect(isOn()).toBe("false");
  await act(async () => answer.reject(new Error("No")));
  expect(isOn()).toBe("true");
});

it("copies what support asks for, and marks the news as read once they are opened", async () => {
  const { writeClipboardText } = await openAbout({ state: "idle" });
  press("Copy diagnostics");
  await screen.findByText("Diagnostics copied");
  expect(writeClipboardText).toHaveBeenCalledWith(
    expect.stringMatching(/^Tarnivex v1\.0\.0\nPlatform: linux\nSystem: .+$/),
  );
  await screen.findByText("(unread)");
  press("View what's new");
  await waitFor(() => expect(screen.queryByText("(unread)")).toBeNull());
});
