import { addNora } from "../client";
import { showRoute } from "../controls";
import { walk } from "./walk";

walk("insights", async ({ page, picture }) => {
  const button = (name: string) => page.getByRole("button", { name, exact: true });
  const point = async () => {
    await page.locator(".trend rect").last().hover();
    await page.getByRole("tooltip").waitFor();
  };
  await showRoute(page, "/home/insights");
  await page.getByText("Habits kept").waitFor();
  await point();
  await picture("insights");

  await button("Month").click();
  await button("Running total").click();
  await page.getByText("Habits kept").waitFor();
  await point();
  await picture("insights-month");

  await button("Quarter").click();
  await button("Bar").click();
  await page.getByText("Habits kept").waitFor();
  await page.locator(".trend__bar").first().waitFor();
  await picture("insights-quarter");

  await button("Teams").click();
  await page.getByRole("row", { name: /^Workshop/ }).waitFor();
  await picture("insights-teams");
});

walk("widgets", async ({ page, picture, reload }) => {
  const button = (name: string | RegExp) => page.getByRole("button", { name, exact: true });
  const remove = async (title: string | RegExp) => {
    await button(title).click();
    await page.getByRole("menuitem", { name: "Remove from Home" }).click();
    await page.getByRole("menu").waitFor({ state: "detached" });
  };
  await showRoute(page, "/home?view=widgets");
  await page.locator(".widget-progress").waitFor();
  await picture("widgets");

  await button("Edit layout").click();
  for (const title of [/your day options$/, "Tasks options", "Upcoming options", "Progress options"]) {
    await remove(title);
  }
  // The reload removes the toasts, which would be in the picture.
  await reload();
  await button("Add widget").click();
  for (const title of ["Habits", "Routines", "Quick create", "Insights", "Goals"]) {
    await page.locator(".widget-library").getByText(title, { exact: true }).click();
  }
  await picture("widgets-library");

  await page.keyboard.press("Escape");
  await button("Routines options").click();
  await picture("widgets-edit");

  await page.keyboard.press("Escape");
  await addNora(page);
  await showRoute(page, "/home?view=widgets");
  await page.getByText("Nothing scheduled today").waitFor();
  await picture("widgets-empty");
});
