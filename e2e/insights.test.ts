import type { Page } from "playwright-core";
import { expect, it } from "vitest";
import { failures } from "../local-service/controls";
import { addNora, openDesk } from "./client";
import { button } from "./controls";

const link = (page: Page, name: string) => page.getByRole("link", { name, exact: true });
const figure = (page: Page, label: string) =>
  page.locator(".metric-card", { has: page.getByText(label, { exact: true }) }).locator(".metric-card__value");

it("follows what a new user finishes, and remembers the chart", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  await addNora(page);
  await link(page, "Insights").click();
  await page.getByText("Nothing completed this week yet").waitFor();
  await page.getByText("Same as last week").waitFor();

  await page.evaluate(async () => {
    for (let number = 1; number <= 7; number += 1) {
      const { id } = await window.tasks.create({ title: `Task ${number}`, lifeContext: "personal" });
      await window.tasks.update(id, { status: "done" });
    }
  });
  await page.getByText("+50 vs last week").waitFor();
  expect(await figure(page, "Completed").textContent()).toBe("7");
  expect(await page.locator(".score__value").textContent()).toBe("50");
  await page.getByText("7 tasks completed in this period", { exact: true }).waitFor();

  await button(page, "Running total").click();
  await page.locator(".trend rect").last().hover();
  await page.getByRole("tooltip", { name: /· 7 tasks so far$/ }).waitFor();

  await button(page, "Quarter").click();
  await link(page, "Today").click();
  await link(page, "Insights").click();
  await page.getByRole("button", { name: "Quarter", pressed: true }).waitFor();
  await page.reload();
  await page.getByRole("button", { name: "Running total", pressed: true }).waitFor();
});

it("says which team couldn't be loaded, and reloads a changed one at once", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn({ expectedErrors: /503/ });
  const teamId = await page.evaluate(
    async () => (await window.teams.list()).teams.find(({ name }) => name === "Front desk")?.id ?? "",
  );
  await desk.service.interfere({ request: `GET /teams/${teamId}/tasks`, failure: failures.unavailable, times: 20 });
  await link(page, "Insights").click();
  await button(page, "Teams").click();
  await page.getByRole("main").getByRole("alert").waitFor();
  await page.getByRole("row", { name: /^Workshop/ }).waitFor();
  await desk.service.letBe();
  await page.getByRole("main").getByRole("alert").waitFor({ state: "detached" });

  const open = page
    .getByRole("row", { name: /^Front desk/ })
    .getByRole("cell")
    .nth(1);
  const before = Number(await open.textContent());
  await page.evaluate((id) => window.tasks.createForTeam(id, { title: "Count the helmets" }), teamId);
  await expect.poll(async () => Number(await open.textContent())).toBe(before + 1);
});
