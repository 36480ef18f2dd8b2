import type { AutomationAction } from "@shared/company/automations/actions";
import { expect, it } from "vitest";
import { ruleRecord, showAutomations } from "../automation-steps";
import { openDesk } from "../client";
import { button } from "../controls";
import { findTeamId } from "../teams";
import { measureSteps, printWorks } from "./main-thread";
import { aimAt } from "./task-steps";

const ROUNDS = 20;
const PEOPLE = 2000;
const DEPARTMENTS = 50;
const CHANNELS_EACH = 10;
const RULES = 300;

it("works on the rules of a large company", async () => {
  const desk = await openDesk();
  const { service } = desk;
  const { page } = await desk.startSignedIn();
  const company = await findTeamId(page, "Harbour Cycles");
  for (let number = 1; number <= DEPARTMENTS; number += 1) {
    const body = {
      name: `Department ${number}`,
      parentTeamId: company,
      kind: "department",
      lifeContext: "business",
    } as const;
    const { id: teamId } = await page.evaluate((team) => window.teams.create(team), body);
    const record = { name: "channel-{n}", kind: "text", isDefault: false, position: 1 };
    await service.addMany({ collection: "channels", email: desk.user.email, teamId, count: CHANNELS_EACH, record });
  }
  await service.addMembers({ teamId: company, count: PEOPLE });
  const notify: AutomationAction = {
    kind: "notification.send",
    config: { recipients: [{ kind: "creator" }], title: "{{task.title}}" },
  };
  await service.addMany({ ...(await ruleRecord(desk, company, "Rule {n}", [notify])), count: RULES });
  const long = await ruleRecord(desk, company, "Long", Array(10).fill(notify));
  const filter = { kind: "condition", field: "task.title", operator: "contains", value: "brake" };
  const items = Array(10).fill({ kind: "group", match: "any", conditions: Array(10).fill(filter) });
  const { id } = await service.add({ ...long, record: { ...long.record, conditions: { match: "all", items } } });

  const countTaskRequests = async () =>
    (await service.requests()).filter(({ path }) => /teams\/.*\/tasks/.test(path)).length;
  const taskRequests = await countTaskRequests();
  const works = await measureSteps(page, async (measure) => {
    await showAutomations(page);
    await page.getByText("(#warranty)").waitFor();
    for (let round = 0; round < ROUNDS; round += 1) {
      const act = await aimAt(page.getByRole("switch", { name: "Rule 1 on" }));
      await measure("switch a rule", { act, shows: '[aria-label="Rule 1 on"][aria-checked="true"]', restMs: 200 });
    }
    for (let round = 0; round < ROUNDS; round += 1) {
      await measure("a turn of the wheel", { act: () => page.mouse.wheel(0, 450), shows: ".library-table ul" });
    }
    expect(await countTaskRequests()).toBe(taskRequests);

    await showAutomations(page, `/${id}`);
    await page.locator(".flow-step__cards [data-step]").first().click();
    await page.getByRole("textbox", { name: "Notification message" }).focus();
    for (let round = 0; round < ROUNDS; round += 1) {
      await measure("a key in a message", { act: () => page.keyboard.press("a"), shows: ".step-panel textarea" });
    }
    for (let round = 0; round < ROUNDS; round += 1) {
      await measure("open the people menu", {
        act: await aimAt(button(page, "Add recipient")),
        shows: ".pick-menu__panel",
      });
      await measure("a key in its search", { act: () => page.keyboard.press("1"), shows: ".pick-menu__panel" });
      await page.keyboard.press("Escape");
      await page.locator(".pick-menu__panel").waitFor({ state: "detached" });
    }
  });

  printWorks(`Main-thread work among ${RULES} rules and ${PEOPLE} people`, works);
});
