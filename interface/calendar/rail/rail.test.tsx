// @vitest-environment jsdom
import type { Goal } from "@shared/productivity/goals";
import type { MonthlyPlan } from "@shared/productivity/planning-prefs";
import type { Task } from "@shared/productivity/tasks";
import { fireEvent, screen, waitFor } from "@testing-library/react";
import { expect, it } from "vitest";
import type { BridgeParts } from "../../testing/bridge";
import { aGoal } from "../../testing/library";
import { createFakePlanning } from "../../testing/planning";
import { renderWithTasks } from "../../testing/task-store";
import { makeTask, testId } from "../../testing/tasks";
import { CalendarPlanRail } from "./rail";

const MONTH = "2025-03";

const goalOf = (number: number, progressPercent = 40) =>
  aGoal(testId(number), {}, { title: `Goal ${number}`, position: number, progressPercent });

interface Setting {
  tasks?: Task[];
  goals?: Goal[];
  bridge?: BridgeParts;
}

async function show(plan: MonthlyPlan, { tasks, goals = [], bridge }: Setting) {
  const { api, stored } = createFakePlanning({ monthlyPlans: { [MONTH]: plan } });
  const drawn = await renderWithTasks(<CalendarPlanRail monthKey={MONTH} />, {
    tasks,
    bridge: {
      goals: { list: async () => ({ goals }) },
      ...bridge,
      planningPrefs: { ...api, ...bridge?.planningPrefs },
    },
  });
  return { ...drawn, plan: () => stored.monthlyPlans[MONTH] };
}

const press = async (name: string, role = "button") => fireEvent.click(await screen.findByRole(role, { name }));

it("lets a new focus goal take the place of a finished one", async () => {
  const goals = [goalOf(1), goalOf(2, 100), goalOf(3), goalOf(4)];
  const { plan } = await show({ focusGoalIds: [1, 2, 3].map(testId) }, { goals });
  await screen.findByText("2 of 3");
  await press("Remove Goal 3 from month focus");
  await waitFor(() => expect(plan()?.focusGoalIds).toEqual([1, 2].map(testId)));
  await press("Add focus goal");
  expect(screen.getAllByRole("menuitem").map(({ textContent }) => textContent)).toEqual(["Goal 3", "Goal 4"]);
  await press("Goal 4", "menuitem");
  await waitFor(() => expect(plan()?.focusGoalIds).toEqual([1, 4].map(testId)));
});

it("ticks a priority of the other workspace, which stays shown", async () => {
  const offer = makeTask({ title: "Offer", lifeContext: "business" });
  const { service } = await show({ priorityTaskIds: [offer.id] }, { tasks: [offer] });
  await press("Mark Offer as done");
  await screen.findByRole("button", { name: "Mark Offer as to do" });
  await waitFor(() => expect(service.stored.get(offer.id)?.status).toBe("done"));
});

it("doesn't offer to add a priority if a workspace couldn't be loaded, since its priorities would be lost", async () => {
  const list: typeof window.tasks.list = async ({ lifeContext }) =>
    lifeContext === "business" ? Promise.reject({ code: "FORBIDDEN" }) : { tasks: [makeTask()] };
  await show({ priorityTaskIds: [testId(9)] }, { bridge: { tasks: { list } } });
  await screen.findByRole("alert");
  expect(screen.queryByRole("button", { name: "Add priority" })).toBeNull();
});

it("says that the plan couldn't be read, and lets nothing be written over it", async () => {
  await show({ note: "Kept" }, { bridge: { planningPrefs: { get: () => Promise.reject({ code: "FORBIDDEN" }) } } });
  await screen.findByRole("alert");
  expect(screen.getByLabelText("Month note")).toHaveProperty("disabled", true);
  expect(await screen.findByRole("button", { name: "Add focus goal" })).toHaveProperty("disabled", true);
});

it("takes a focus goal back that couldn't be saved, and says so", async () => {
  const planningPrefs = { patch: () => Promise.reject({ code: "INTERNAL_ERROR" }) };
  await show({}, { goals: [goalOf(1)], bridge: { planningPrefs } });
  await press("Add focus goal");
  await press("Goal 1", "menuitem");
  await screen.findByText("Could not save planning preferences");
  await waitFor(() => expect(screen.queryByRole("button", { name: "Remove Goal 1 from month focus" })).toBeNull());
});
