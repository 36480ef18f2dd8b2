import { expect, it } from "vitest";
import { openDesk } from "./client";

it("shows at once what changed elsewhere, and asks once for a burst of changes", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  const countTaskLists = async () => (await desk.service.requests()).filter(({ path }) => path === "/tasks").length;
  const before = await countTaskLists();

  const { email } = desk.user;
  const record = { title: "Book the ferry", lifeContext: "personal", status: "todo", priority: "low", position: 0 };
  await desk.service.add({ collection: "tasks", email, record: { ...record, dueDate: new Date().toISOString() } });
  const event = { type: "tasks.changed", lifeContext: "personal" } as const;
  await Promise.all([1, 2, 3].map(() => desk.service.sendEvent({ email, event })));
  await page.getByText("Book the ferry").waitFor();
  expect(await countTaskLists()).toBe(before + 1);
});
