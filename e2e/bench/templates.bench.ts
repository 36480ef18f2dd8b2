/*
 * Fills a user's desk with templates and rules, then times opening both pages, searching the
 * templates, and opening and ticking a very long one. All records are in place before the client
 * signs in. The measured steps share one page, so each part leaves the search and the dialog as
 * the next one needs them.
 */
import type { Locator } from "playwright-core";
import { it } from "vitest";
import { openDesk } from "../client";
import { button } from "../controls";
import { templateCard } from "../template-steps";
import { measureSteps, printWorks } from "./main-thread";
import { aimAt } from "./task-steps";

const ROUNDS = 20;
const TEMPLATES = 300;
const RULES = 300;
const PROJECT_TASKS = 500;
const REST_MS = 400;

it("works among many templates and rules", async () => {
  const desk = await openDesk();
  const { email } = desk.user;
  const lifeContext = "personal";
  const subtasks = ["First", "Second", "Third", "Fourth"].map((text, order) => ({ text, order }));
  const template = { kind: "task", title: "Template {n}", lifeContext, payload: { taskTitle: "Task", subtasks } };
  // One fewer than `TEMPLATES`, because the long project template below makes up the number.
  await desk.service.addMany({ collection: "templates", email, count: TEMPLATES - 1, record: template });
  const taskTemplates = Array.from({ length: PROJECT_TASKS }, (_, order) => ({ taskTitle: `Step ${order}`, order }));
  const payload = { projectTitle: "Long", taskTemplates };
  const record = { kind: "project", title: "Long", lifeContext, position: 0, payload };
  await desk.service.add({ collection: "templates", email, record });
  const rules = await desk.service.owned({ collection: "recurring-tasks", email });
  // `id` and `title` come after the spread so that they replace those of the copied rule. If no
  // rule has that title, the spread adds nothing and the record has little more than its new
  // title.
  const rule = { ...rules.find(({ title }) => title === "Water the plants"), id: undefined, title: "Rule {n}" };
  await desk.service.addMany({ collection: "recurring-tasks", email, count: RULES, record: rule });

  const { page } = await desk.startSignedIn();
  const works = await measureSteps(page, async (measure) => {
    // Aims before it calls `measure`, so the pointer's way to the element stays out of the
    // figures.
    const click = async (name: string, element: Locator, shows: string) =>
      measure(name, { act: await aimAt(element), shows, restMs: REST_MS });
    const link = (name: string) => page.getByRole("link", { name, exact: true });

    for (let round = 0; round < ROUNDS; round += 1) {
      await click("open the rules", link("Recurring"), ".recurring-row");
      await click("open the templates", link("Templates"), "button.template-card");
    }
    // The steps that follow switch between "template 1" and "template ", and an even number of
    // rounds ends with the text filled in here.
    await page.getByLabel("Search templates").fill("template ");
    for (let round = 0; round < ROUNDS; round += 1) {
      const act = () => page.keyboard.press(round % 2 === 0 ? "1" : "Backspace");
      await measure("a key in the search", { act, shows: "button.template-card", restMs: REST_MS });
    }
    // The search has to be emptied before the card "Long" is looked for, as its title doesn't
    // contain the searched text.
    await page.getByLabel("Search templates").fill("");
    for (let round = 0; round < ROUNDS; round += 1) {
      // `aimAt` moves the mouse to coordinates and, unlike Playwright's own click, doesn't scroll
      // the element into view.
      await templateCard(page, "Long").scrollIntoViewIfNeeded();
      await click("open the long template", templateCard(page, "Long"), ".template-apply .ui-check");
      // Takes the first five boxes in turn, each four times in 20 rounds.
      await click("tick a box", page.locator(".template-apply .ui-check").nth(round % 5), ".template-apply");
      await button(page, "Cancel").click();
      // The dialog must be gone before the next round aims at the card.
      await page.locator(".template-apply").waitFor({ state: "detached" });
    }
  });

  printWorks(`Main-thread work among ${TEMPLATES} templates and ${RULES} rules`, works);
});
