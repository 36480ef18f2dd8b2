import { expect, it } from "vitest";
import { A_TASK, openDesk } from "./client";
import { openTask, taskElement, taskPane } from "./task-steps";

const BOOKS = "Return library books";

it("finds, opens, selects, deletes and undoes without a pointer", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  await page.locator("#boot-splash").waitFor({ state: "detached" });
  const { keyboard } = page;
  const search = page.getByLabel("Search tasks");
  const hasFocus = (title: string) =>
    expect.poll(() => taskElement(page, title).evaluate((row) => row.matches(":focus-within"))).toBe(true);

  await keyboard.press("j");
  await hasFocus(A_TASK);
  await keyboard.press("ControlOrMeta+a");
  expect(await page.evaluate(() => getSelection()?.toString())).toBe("");
  await keyboard.type("/library");
  await taskElement(page, A_TASK).waitFor({ state: "detached" });
  await keyboard.press("Tab");
  await keyboard.press("j");
  await hasFocus(BOOKS);

  await keyboard.press("x");
  await keyboard.press("Enter");
  await taskPane(page).waitFor();
  await keyboard.press("Escape");
  await taskPane(page).waitFor({ state: "detached" });
  await page.locator(".ui-bulk").getByText("1 selected").waitFor();

  await keyboard.press("Delete");
  await taskElement(page, BOOKS).waitFor({ state: "detached" });
  await keyboard.press("ControlOrMeta+z");
  await taskElement(page, BOOKS).waitFor();
  expect(await search.inputValue()).toBe("library");
  await search.clear();

  // A completed task leaves the list. The arrow keys then continue from the place of its row.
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
