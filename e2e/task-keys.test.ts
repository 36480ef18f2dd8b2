import { expect, it } from "vitest";
import { A_TASK, openDesk } from "./client";
import { openTask, taskElement, taskPane } from "./task-steps";

const BOOKS = "Return library books";

it("finds, opens, selects, deletes and undoes without a pointer, and leaves each by Escape", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  await page.locator("#boot-splash").waitFor({ state: "detached" });
  const { keyboard } = page;
  const search = page.getByLabel("Search tasks");
  const hasFocus = (title: string) =>
    expect.poll(() => taskElement(page, title).evaluate((row) => row.matches(":focus-within"))).toBe(true);

  await keyboard.press("j");
  await keyboard.press("/");
  await keyboard.press("Escape");
  await hasFocus(A_TASK);

  // At once: the list is still the unfiltered one.
  await keyboard.type("/library\n");
  await hasFocus(BOOKS);

  await keyboard.press("x");
  await keyboard.press("Enter");
  await taskPane(page).waitFor();
  await keyboard.press("/");
  await keyboard.press("Escape");
  await taskElement(page, A_TASK).waitFor();
  expect([await search.inputValue(), await taskPane(page).count()]).toEqual(["", 1]);
  await keyboard.press("Escape");
  await hasFocus(BOOKS);
  await keyboard.press("Escape");
  await taskPane(page).waitFor({ state: "detached" });
  await page.getByText("1 selected").waitFor();
  await keyboard.press("Escape");
  await page.getByText("1 selected").waitFor({ state: "detached" });

  await keyboard.press("Delete");
  await taskElement(page, BOOKS).waitFor({ state: "detached" });
  await keyboard.press("ControlOrMeta+z");
  await taskElement(page, BOOKS).waitFor();
  expect(await search.inputValue()).toBe("");

  // The row of a task that is done goes, and the keys lead on from its place.
  await openTask(page, A_TASK);
  await keyboard.press("d");
  await taskElement(page, A_TASK).waitFor({ state: "detached" });
  await keyboard.press("ArrowDown");
  await page.getByRole("complementary", { name: BOOKS }).waitFor();
  await keyboard.press("d");
  await taskElement(page, BOOKS).waitFor({ state: "detached" });
  await keyboard.press("Escape");
  await hasFocus("Call the dentist about Elsa’s check-up");
});
