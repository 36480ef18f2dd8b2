import { randomUUID } from "node:crypto";
import { expect, it } from "vitest";
import { z } from "zod";
import { openDesk } from "./client";
import { button, showRoute } from "./controls";
import { chooseFor, splitRow } from "./library-steps";
import { openTask, taskPane } from "./task-steps";
import { findTeamId, showTeamSection } from "./teams";

const storedMembers = z.object({ members: z.array(z.looseObject({ userId: z.string() })) });

/** Maja, whose client hears of no more changes, and Priya, an admin of the same team. */
async function openTogether() {
  const desk = await openDesk();
  const maja = await desk.startSignedIn();
  const priya = await desk.startAs("priya");
  const teamId = await findTeamId(maja.page, "Spring launch");
  const people = await maja.page.evaluate((id) => window.teams.listMembers(id), teamId);
  const idOf = (username: string) =>
    people.members.find(({ user }) => user?.username === username)?.userId ?? expect.unreachable(username);
  const team = { collection: "teams", id: teamId };
  const { members } = storedMembers.parse(await desk.service.change({ ...team, changes: {} }));
  const promoted = members.map((member) => (member.userId === idOf("priya") ? { ...member, role: "admin" } : member));
  await desk.service.change({ ...team, changes: { members: promoted } });
  return { desk, page: maja.page, colleague: priya.page, teamId, idOf };
}

it("keeps what each of two people changes in the same task, goal and channel", async () => {
  const { desk, page, colleague, teamId, idOf } = await openTogether();
  const add = async (collection: string, record: Record<string, unknown>) =>
    String((await desk.service.add({ collection, email: desk.user.email, teamId, record })).id);
  const stored = (collection: string, id: string) => desk.service.change({ collection, id, changes: {} });

  const item = (order: number) => ({ id: randomUUID(), done: false, order });
  const [one, two] = [item(0), item(1)];
  const taskId = await add("tasks", {
    title: "Paint the signs",
    lifeContext: "business",
    status: "todo",
    priority: "low",
    position: 0,
    visibility: "restricted",
    sharedWithUserIds: [idOf("priya"), idOf("jonas")],
    editorUserIds: [idOf("priya")],
    subtasks: [
      { ...one, text: "Buy paint" },
      { ...two, text: "Dry the boards" },
    ],
  });
  const goalId = await add("goals", {
    title: "Ten docks",
    color: "#2563eb",
    status: "active",
    position: 0,
    progressPercent: 0,
    milestones: [{ ...one, title: "First dock" }],
  });

  await showTeamSection(page, "Spring launch", "tasks");
  await openTask(page, "Paint the signs");
  await desk.service.silenceStreams();
  await colleague.evaluate(
    async ([team, id]) => {
      const { subtasks } = await window.tasks.get(id);
      const ticked = subtasks.map((subtask) => ({ ...subtask, done: subtask.order === 1 }));
      await window.tasks.updateForTeam(team, id, { subtasks: ticked });
    },
    [teamId, taskId] as const,
  );
  await desk.service.change({ collection: "tasks", id: taskId, changes: { sharedWithUserIds: [idOf("priya")] } });
  await taskPane(page).getByRole("checkbox", { name: "Mark checklist item complete" }).first().click();
  await taskPane(page).getByRole("combobox", { name: "Add people" }).fill("tomas");
  await page.keyboard.press("Enter");
  await expect
    .poll(() => stored("tasks", taskId))
    .toMatchObject({
      subtasks: [{ done: true }, { done: true }],
      sharedWithUserIds: [idOf("priya"), idOf("tomas")],
    });

  await showTeamSection(page, "Spring launch", "goals");
  await chooseFor(splitRow(page, "Ten docks"), "Edit goal");
  await colleague.evaluate(
    async ([team, id, milestone]) => {
      const goal = (await window.goals.listByTeam(team)).goals.find((other) => other.id === id);
      const added = { ...milestone, title: "Tenth dock" };
      await window.goals.updateForTeam(team, id, { milestones: [...(goal?.milestones ?? []), added] });
    },
    [teamId, goalId, item(1)] as const,
  );
  await page.getByRole("dialog").getByLabel("Milestone 1", { exact: true }).fill("Ferry dock");
  await button(page, "Save changes").click();
  await page.getByText("Goal updated").waitFor();
  expect(await stored("goals", goalId)).toMatchObject({
    milestones: [{ title: "Ferry dock" }, { title: "Tenth dock" }],
  });

  await showRoute(page, `/home/teams/${teamId}?settings=channels`);
  await button(page, "general").press("Enter");
  await page.getByLabel("Channel name").fill("everybody");
  const channelId = await colleague.evaluate(async (team) => {
    const [{ roles }, { channels }] = await Promise.all([
      window.teams.listRoles(team),
      window.teams.listChannels(team),
    ]);
    const id = channels.find(({ name }) => name === "general")?.id ?? "";
    const closed = roles.slice(0, 1).map((role) => ({ roleId: role.id, allow: [], deny: ["viewChannel" as const] }));
    await window.teams.updateChannel(team, id, { permissionOverwrites: closed });
    return id;
  }, teamId);
  await button(page, "Save changes").click();
  await page.getByText("Channel updated").waitFor();
  expect(await stored("channels", channelId)).toMatchObject({
    name: "everybody",
    permissionOverwrites: [{ deny: ["viewChannel"] }],
  });
});
