import { failures } from "../../local-service/controls";
import { A_TASK } from "../client";
import { showRoute } from "../controls";
import { walk } from "./walk";

walk(
  "today",
  async ({ desk, page, picture, reload }) => {
    const button = (name: string | RegExp) => page.getByRole("button", { name, exact: true }).first();
    await showRoute(page, "/home?phase=morning");
    await page.getByRole("progressbar").first().waitFor();
    await page.getByText(/tasks left/).waitFor();
    await picture("today");

    await button("Customize Today").click();
    await page.getByRole("switch", { name: "Show Habits" }).waitFor();
    await picture("today-customize");
    await page.keyboard.press("Escape");

    await page.getByText(A_TASK).click();
    await page.getByLabel("Task description").waitFor();
    await picture("today-panel");

    await showRoute(page, "/home/planning/morning");
    await button(/^Pick from backlog/).click();
    await picture("morning");

    await showRoute(page, "/home/planning/evening");
    await page.getByText("Saved", { exact: true }).waitFor();
    await picture("evening");
    await button("Finish review").click();

    await button("Evening").click();
    await desk.service.interfere({ request: "GET /habits", failure: failures.unavailable, times: 20 });
    await reload();
    await button("Try again").waitFor();
    await picture("today-error");
  },
  { expectedErrors: /503/ },
);
