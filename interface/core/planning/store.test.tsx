// @vitest-environment jsdom
import { MAX_PLANNING_TEXT_LENGTH } from "@shared/productivity/planning-prefs";
import { cleanup, render, screen, waitFor } from "@testing-library/react";
import type { ReactNode } from "react";
import { afterEach, describe, expect, it, vi } from "vitest";
import { clearClientDataCaches } from "../../data/client-caches";
import { dispatchPlanningPrefsDataChanged } from "../../data/data-events";
import { finishPendingWrites } from "../../data/pending-writes";
import { notifySessionRecovered } from "../../data/session-buses";
import { TextArea } from "../../kit/fields/text-area";
import { ToastProvider } from "../../kit/toasts/toast-provider";
import { installBridge } from "../../testing/bridge";
import { createFakePlanning } from "../../testing/planning";
import { holdRequests, settle } from "../../testing/slow-network";
import { fill, pass } from "../../testing/steps";
import { PlanningPrefsKeeper } from "./keeper";
import { monthKeyFromDate, monthlyFocusGoalToggle } from "./slots";
import { usePlanningPrefs } from "./store";
import { PlanningSyncIndicator } from "./sync-indicator";
import { useDayReflection, useMonthlyNote } from "./texts";

const DAY = "2026-03-12";
const MONTH = "2026-03";

let store: ReturnType<typeof usePlanningPrefs>;

function Fields() {
  store = usePlanningPrefs();
  const journal = useDayReflection(DAY);
  return (
    <>
      <TextArea aria-label="Journal" {...journal.field} />
      <TextArea aria-label="Note" {...useMonthlyNote(MONTH).field} />
      <PlanningSyncIndicator idleLabel="Saved" text={journal} />
    </>
  );
}

async function open(service: ReturnType<typeof createFakePlanning>, ui: ReactNode = <Fields />) {
  installBridge({ planningPrefs: service.api });
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const drawn = render(ui, { wrapper: ToastProvider });
  await settle();
  return drawn;
}

const journal = () => screen.getByLabelText<HTMLTextAreaElement>("Journal");
const pause = () => settle(() => pass(600));
const unreachable = { code: "DATABASE_UNAVAILABLE", message: "Down" };

afterEach(() => {
  clearClientDataCaches();
  cleanup();
  vi.useRealTimers();
  localStorage.clear();
});

it("names a month, and fills no more than its slots", () => {
  expect(monthKeyFromDate(new Date(2026, 0, 5))).toBe("2026-01");
  expect(["b", "d"].map((id) => monthlyFocusGoalToggle(["a", "b", "c"], id).join(""))).toEqual(["ac", "abc"]);
  expect(monthlyFocusGoalToggle(["a", "b"], "c")).toEqual(["a", "b", "c"]);
});

describe("lists", () => {
  it("keeps quick choices while earlier answers arrive, and takes back a refused one", async () => {
    const service = createFakePlanning();
    await open(service);
    const held = holdRequests(service.api.patch);
    await settle(() => store.setFocusGoalIds(["a"]));
    await settle(() => store.setFocusGoalIds(["a", "b", "c", "d"]));
    await held(0).answer();
    expect(store.prefs.focusGoalIds).toEqual(["a", "b", "c"]);
    await held(1).fail();
    expect(store.prefs.focusGoalIds).toEqual(["a"]);
    expect(store.error).not.toBeNull();

    await settle(() => store.setFocusGoalIds([]));
    await held(2).answer();
    expect(store).toMatchObject({ error: null, isSaving: false });
  });

  it("goes on telling of a refused choice while the journal is saved, and in a toast once the page is left", async () => {
    const service = createFakePlanning();
    const { rerender } = await open(service);
    const held = holdRequests(service.api.patch);
    await settle(() => store.setFocusGoalIds(["a"]));
    await held(0).fail();
    fill("Journal", "Call the bank");
    await pause();
    await held(1).answer();
    expect(store.error).not.toBeNull();
    expect(screen.queryByRole("alert")).toBeNull();

    await settle(() => store.setFocusGoalIds(["a"]));
    expect(store.error).toBeNull();
    await settle(() => rerender(null));
    await held(2).fail();
    screen.getByRole("alert");
  });

  it("sends only the changed field of a month's plan, also when it was emptied", async () => {
    const service = createFakePlanning({ monthlyPlans: { [MONTH]: { focusGoalIds: ["a"], note: "Ship" } } });
    await open(service);
    await settle(() => store.setMonthlyFocusGoalIds(MONTH, []));
    expect(store.getMonthlyPlan(MONTH)).toEqual({ note: "Ship" });
    fill("Note", " ");
    await pause();
    expect(service.api.patch.mock.calls.flat()).toEqual([
      { monthlyPlans: { [MONTH]: { focusGoalIds: [] } } },
      { monthlyPlans: { [MONTH]: { note: "" } } },
    ]);
  });
});

describe("texts", () => {
  it('keeps the text being typed when an older save is answered, and says "Saved" only for the latest', async () => {
    const service = createFakePlanning();
    await open(service);
    const held = holdRequests(service.api.patch);
    fill("Journal", "Call");
    expect(screen.queryByText("Saved")).toBeNull();
    await pause();
    fill("Journal", "Call the bank ");
    await held(0).answer();
    await settle(() => dispatchPlanningPrefsDataChanged());
    expect(journal().value).toBe("Call the bank ");
    await pause();
    await held(1).answer();
    expect(journal().value).toBe("Call the bank ");
    expect(service.stored.reflections).toEqual({ [DAY]: "Call the bank" });
    screen.getByText("Saved");
  });

  it("keeps all words if the page closes while an input method writes past the end of a full text", async () => {
    const service = createFakePlanning();
    const { rerender } = await open(service);
    service.api.patch.mockRejectedValue({ code: "VALIDATION_ERROR", message: "Too long" });
    const typed = "a".repeat(MAX_PLANNING_TEXT_LENGTH + 1);
    fill("Journal", typed);
    await pause();
    screen.getByText("Saving");
    await settle(() => rerender(null));
    await settle(() => rerender(<Fields />));
    expect(journal().value).toBe(typed);
  });

  it("keeps the last sentence when it is read from an old copy, but not when another device takes it back", async () => {
    const service = createFakePlanning();
    await open(service);
    service.api.get.mockResolvedValueOnce(structuredClone(service.stored));
    fill("Journal", "Call the bank");
    await pause();
    await settle(() => dispatchPlanningPrefsDataChanged());
    expect(journal().value).toBe("Call the bank");
    service.stored.reflections = {};
    await settle(() => dispatchPlanningPrefsDataChanged());
    await settle(() => pass(2000));
    expect(journal().value).toBe("");
  });

  it("keeps a text that couldn't be saved after its page is left, and sends it when the service is back", async () => {
    const service = createFakePlanning();
    const { rerender } = await open(service);
    const held = holdRequests(service.api.patch);
    fill("Journal", "Call the bank");
    await pause();
    await held(0).fail();
    await settle(() => store.setFocusGoalIds(["a"]));
    await held(1).answer();
    expect(screen.queryByText("Saved")).toBeNull();

    await settle(() => rerender(null));
    await held(2).fail();
    await settle(notifySessionRecovered);
    await held(3).answer();
    expect(service.stored.reflections).toEqual({ [DAY]: "Call the bank" });
  });

  it("doesn't send a refused text again and again", async () => {
    const service = createFakePlanning();
    await open(service);
    service.api.patch.mockRejectedValue({ code: "VALIDATION_ERROR", message: "No" });
    fill("Journal", "Call the bank");
    for (let round = 0; round < 4; round++) {
      await pause();
    }
    expect(service.api.patch).toHaveBeenCalledOnce();
    expect(journal().value).toBe("Call the bank");
  });

  it("sends a waiting text before the account is left", async () => {
    const service = createFakePlanning();
    await open(service);
    fill("Journal", "Call the bank");
    await settle(finishPendingWrites);
    expect(service.stored.reflections).toEqual({ [DAY]: "Call the bank" });
  });
});

describe("old keys", () => {
  const OLD = {
    "tarnivex:planning-focus-goals": '["a", 1, null, "b", "c", "d"]',
    "tarnivex:morning-cutoff-hour": "25",
    "tarnivex:day-reflection:2026-01-02": "Tired",
    "tarnivex:day-reflection:draft": "No day",
    "tarnivex:monthly-focus-2026-01": "[]",
    "tarnivex:monthly-priorities-2026-02": "{}",
    "tarnivex:monthly-note-2026-02": " Ship ",
    "tarnivex:monthly-note-2026-03": "x".repeat(2001),
    "tarnivex:monthly-backlog-2026-03": JSON.stringify(Array(101).fill("a")),
  };
  const planningKeys = () =>
    Object.fromEntries(Object.entries(localStorage).filter(([key]) => !key.startsWith("tarnivex:setup.")));
  const withKeeper = (
    <>
      <Fields />
      <PlanningPrefsKeeper />
    </>
  );
  async function openWithOldKeys(service: ReturnType<typeof createFakePlanning>) {
    for (const [key, value] of Object.entries(OLD)) {
      localStorage.setItem(key, value);
    }
    await import("./migration");
    await open(service, withKeeper);
    vi.useRealTimers();
    await settle();
  }

  it("are moved into an empty record, and after a failure not before that record changes", async () => {
    const service = createFakePlanning();
    service.api.patch.mockRejectedValueOnce(unreachable);
    await openWithOldKeys(service);
    await waitFor(() => expect(store.error).not.toBeNull());
    await settle();
    expect(service.api.patch).toHaveBeenCalledOnce();
    expect(planningKeys()).toEqual(OLD);

    await settle(() => store.setFocusGoalIds([]));
    await waitFor(() => expect(planningKeys()).toEqual({ "tarnivex:planning-prefs-migrated": "v1" }));
    expect(service.stored).toEqual({
      morningCutoffHour: 12,
      focusGoalIds: ["a", "b", "c"],
      reflections: { "2026-01-02": "Tired" },
      monthlyPlans: {
        "2026-01": {},
        "2026-02": { note: "Ship" },
        "2026-03": { backlogTaskIds: Array(100).fill("a"), note: "x".repeat(2000) },
      },
    });
  });

  it("never overwrite a record that couldn't be loaded or isn't empty", async () => {
    const service = createFakePlanning({ reflections: { [DAY]: "Stored" } });
    service.api.get.mockRejectedValueOnce(unreachable);
    await openWithOldKeys(service);
    expect(journal().disabled).toBe(true);
    fill("Journal", "x");
    await settle(() => store.setFocusGoalIds(["a"]));

    await settle(notifySessionRecovered);
    await settle(finishPendingWrites);
    expect(journal()).toMatchObject({ disabled: false, value: "Stored" });
    expect(service.api.patch).not.toHaveBeenCalled();
    expect(planningKeys()).toEqual(OLD);
  });
});
