// @vitest-environment jsdom
import { act, fireEvent, render, renderHook, screen, waitFor } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { expect, it, onTestFinished, vi } from "vitest";
import { LifeContextProvider, useLifeContext } from "../data/life-context";
import { ToastProvider } from "../kit/toasts/toast-provider";
import { installBridge } from "../testing/bridge";
import ArchivePage from "./archive-page";
import { type ArchiveEntry, mergeArchiveLoadResults } from "./entries";
import { ARCHIVE_KINDS, type ArchiveKind } from "./kinds";
import { ARCHIVE_SOURCES } from "./sources";
import { useArchiveEntries } from "./use-archive-entries";
import { deleteConfirmCopy, formatArchivedOn, formatDeletedIn } from "./wording";

/**
 * The clock is read once, so every age below and the `now` passed to the functions share one
 * instant. With separate reads, cases that sit exactly on a day boundary could tip over.
 */
const NOW = Date.now();
const hoursAgo = (hours: number) => new Date(NOW - hours * 3_600_000).toISOString();
const entry = (id: string, kind: ArchiveKind = "task", hours = 1): ArchiveEntry => ({
  id,
  kind,
  title: id,
  archivedAt: hoursAgo(hours),
});

// Only whole elapsed days count. At 23 * 24 - 1 hours 22 days have passed, so 8 are left, and one
// hour later 7 are left and the warning starts. An hour in the future rounds down to -1 elapsed
// days, which gives 31. A date that can't be parsed counts as 0 elapsed days.
it.each([
  [hoursAgo(-1), "31 days", false],
  [hoursAgo(23 * 24 - 1), "8 days", false],
  [hoursAgo(23 * 24), "7 days", true],
  [hoursAgo(30 * 24 - 1), "1 day", true],
  [hoursAgo(31 * 24), "Today", true],
  ["some time", "30 days", false],
])("what was archived at %s is deleted in %s", (iso, text, warns) =>
  expect(formatDeletedIn(iso, NOW)).toEqual({ text, warns }),
);

it("lists the newest first, holds back what is 30 days old, and shows the rest when a kind fails", () => {
  // 719 hours are 29 whole days, so one day is left. 720 hours are exactly 30, which leaves none
  // and moves the entry to `expired`.
  const [old, expired, fresh] = [entry("old", "task", 719), entry("expired", "task", 720), entry("fresh", "goal")];
  const load = mergeArchiveLoadResults(
    [
      { status: "fulfilled", value: [old, expired] },
      { status: "rejected", reason: null },
      { status: "fulfilled", value: [fresh] },
    ],
    NOW,
  );
  expect(load).toEqual({ entries: [fresh, old], expired: [expired], hasFailed: true });
});

// A single target is named by its title, with the ampersand unescaped. Several of one kind are
// counted with the noun of that kind, and a mixture is counted as items.
it.each([
  [[entry("Tom & Ann")], 'Delete "Tom & Ann"?'],
  [[entry("a", "goal"), entry("b", "goal")], "Delete 2 goals?"],
  [[entry("a"), entry("b"), entry("c", "goal")], "Delete 3 items?"],
])("names what is about to go", (targets, title) => expect(deleteConfirmCopy(targets).title).toBe(title));

it.each(ARCHIVE_KINDS)("counts a %s that is already gone as deleted", async (kind) => {
  // The first call uses up this one-time rejection. Later calls get the FORBIDDEN fallback set
  // below, which must reach the caller.
  const remove = vi.fn().mockRejectedValueOnce({ code: `${kind.toUpperCase()}_NOT_FOUND` });
  installBridge({ [`${kind}s`]: { delete: remove.mockRejectedValue({ code: "FORBIDDEN" }) } });
  await ARCHIVE_SOURCES[kind].remove("gone");
  await expect(ARCHIVE_SOURCES[kind].remove("kept")).rejects.toEqual({ code: "FORBIDDEN" });
});

it("ignores the archive's answer for a workspace that the user has left", async () => {
  let answerLate = (_: ArchiveEntry[]) => {};
  for (const kind of ARCHIVE_KINDS) {
    vi.spyOn(ARCHIVE_SOURCES[kind], "load").mockResolvedValue([]);
  }
  // The first load of tasks stays pending until `answerLate` is called, while the second one,
  // started by the switch to "business", answers at once.
  vi.mocked(ARCHIVE_SOURCES.task.load)
    .mockReturnValueOnce(
      new Promise((resolve) => {
        answerLate = resolve;
      }),
    )
    .mockResolvedValueOnce([entry("business")]);
  const { result } = renderHook(() => ({ ...useArchiveEntries(), ...useLifeContext() }), {
    wrapper: LifeContextProvider,
  });
  act(() => result.current.setContext("business"));
  await waitFor(() => expect(result.current.isLoading).toBe(false));
  // The newer load has been shown by now, so this answer carries a lower load number and has to be
  // dropped.
  await act(async () => answerLate([entry("personal")]));
  expect(result.current.entries).toEqual([entry("business")]);
});

it("deletes nothing while it can't find out what is still archived", async () => {
  const remove = vi.spyOn(ARCHIVE_SOURCES.task, "remove").mockResolvedValue(undefined);
  for (const kind of ARCHIVE_KINDS) {
    vi.spyOn(ARCHIVE_SOURCES[kind], "load").mockResolvedValue(kind === "task" ? [entry("Call")] : []);
  }
  const { result } = renderHook(useArchiveEntries, { wrapper: LifeContextProvider });
  await waitFor(() => expect(result.current.entries).toHaveLength(1));
  // `result.current` is read on each call, so the second attempt works with the entries and the
  // function of the latest render.
  const deleteAll = () => result.current.remove(result.current.entries);
  // This is queued after the first load, so the check that precedes a deletion uses it up. The
  // reload after the error gets the normal answer again, which keeps the entry available for the
  // second attempt.
  vi.mocked(ARCHIVE_SOURCES.task.load).mockRejectedValueOnce({ code: "NETWORK_ERROR" });
  await act(() => expect(deleteAll()).rejects.toEqual({ code: "NETWORK_ERROR" }));
  expect(remove).not.toHaveBeenCalled();
  await act(() => expect(deleteAll()).resolves.toEqual([entry("Call")]));
});

it("moves the dates to another time zone as soon as the device is there", async () => {
  // Registered before the zone is changed, so that it is undone even if an assertion fails.
  onTestFinished(() => void vi.unstubAllEnvs());
  vi.stubEnv("TZ", "UTC");
  // 20:00 in UTC is 05:00 on the next day in Tokyo, so the calendar day differs between the zones.
  // Starting from yesterday keeps the time in the past at whatever hour the test runs.
  const yesterdayEvening = new Date(NOW - 24 * 3_600_000);
  yesterdayEvening.setUTCHours(20);
  const archivedAt = yesterdayEvening.toISOString();
  for (const kind of ARCHIVE_KINDS) {
    vi.spyOn(ARCHIVE_SOURCES[kind], "load").mockResolvedValue(
      kind === "task" ? [{ ...entry("Call"), archivedAt }] : [],
    );
  }
  render(
    <MemoryRouter>
      <ToastProvider>
        <LifeContextProvider>
          <ArchivePage />
        </LifeContextProvider>
      </ToastProvider>
    </MemoryRouter>,
  );
  // Has to be formatted while the zone is still UTC, because the same call gives another day
  // later.
  const before = formatArchivedOn(archivedAt);
  await screen.findByText(before);
  vi.stubEnv("TZ", "Asia/Tokyo");
  fireEvent.focus(window);
  // A synchronous query, so the new date must be there directly after the focus event, without
  // another load.
  screen.getByText(formatArchivedOn(archivedAt));
  expect(screen.queryByText(before)).toBeNull();
});
