/*
 * Photographs the company area in four walks: home and departments, approvals, settings with
 * templates, and reports. Each walk drives the page by button names and waits for a text or
 * control that belongs to the new screen before the picture. Several steps change data, such as a
 * new department, an invitation or a saved template, and later steps in the same walk build on
 * them.
 */
import {
  chooseRequestAction,
  fillRequest,
  generateReport,
  pickOption,
  saveTemplate,
  showCompany,
} from "../company-steps";
import { showRoute } from "../controls";
import { walk } from "./walk";

walk(
  "company home",
  async ({ desk, page, picture }) => {
    const button = (name: string) => page.getByRole("button", { name, exact: true });
    const failure = { status: 500, code: "INTERNAL_ERROR" } as const;
    // Set before the page opens, so that the team task requests made while loading fail with
    // status 500, for up to twenty of them. That yields the picture of a home page with parts
    // missing.
    await desk.service.interfere({ request: "GET /teams/:teamId/tasks", times: 20, failure });
    await showCompany(page);
    await button("Dismiss").waitFor();
    await picture("company-home-incomplete");
    // Failures are lifted before the notice is dismissed, so the requests that follow can succeed.
    await desk.service.letBe();
    await button("Dismiss").click();
    await button("Dismiss").waitFor({ state: "detached" });
    await picture("company-home");

    await showCompany(page, "/dashboards");
    await page.getByText("By department").waitFor();
    await picture("company-dashboards");
    await showCompany(page, "/departments");
    // Attached is enough here: the button may be in the document without being visible, and the
    // default wait would then time out.
    await button("More actions for Operations").last().waitFor({ state: "attached" });
    await picture("company-departments");
    // Opened with the keyboard: press focuses the button and sends Enter, with no pointer left
    // hovering over it.
    await button("Operations").press("Enter");
    await page.getByText("Fleet renewal").waitFor();
    await picture("company-department");

    await button("Back to departments").click();
    await button("New department").click();
    await button("Design").click();
    await picture("department-create-preset");
    await button("Next").click();
    await picture("department-create-details");
    await button("Create department").click();
    await button("New team").waitFor();
    await picture("company-department-empty");
    await button("New team").click();
    // The dialog counts as ready once its first text field can be seen.
    await page.getByRole("dialog").getByRole("textbox").first().waitFor();
    await picture("department-new-team");
    await page.keyboard.press("Escape");

    await showRoute(page, "/company/of-others");
    await page.getByText("No company workspace").waitFor();
    await picture("company-foreign");
  },
  { expectedErrors: /500/ },
);

walk("company approvals", async ({ page, picture }) => {
  const button = (name: string) => page.getByRole("button", { name, exact: true });
  await showCompany(page, "/approvals");
  await button("Approve").waitFor();
  // Widens the list beyond the requests still waiting for a decision, which the rejected one
  // further down needs.
  await button("All").click();
  await button("Load more").waitFor();
  await picture("approvals");
  await chooseRequestAction(page, "Edit request");
  await button("Move Priya Nair earlier").click();
  await picture("approval-edit");
  // Leaves the edit without saving, so the changed order of approvers is not kept.
  await button("Cancel").click();
  await page.getByRole("button", { name: "A second cargo trailer" }).click();
  await page.getByText("no decision").waitFor();
  await picture("approval-rejected");
  await fillRequest(page, "", "Fleet renewal", ["Priya", "Jonas"]);
  await picture("approval-new");
});

walk("company settings", async ({ page, picture }) => {
  const button = (name: string) => page.getByRole("button", { name, exact: true });
  await showCompany(page, "/admin");
  await button("Rename").waitFor();
  await picture("company-settings");
  await button("Members").click();
  await button("Invite people").click();
  await page.getByPlaceholder("Add emails…").fill("new@example.com");
  await page.keyboard.press("Enter");
  await button("Send invite").click();
  // The dialog must be gone before the picture, or it would cover the list of pending invitations.
  await page.getByRole("dialog").waitFor({ state: "detached" });
  await page.getByText("Pending invitations").waitFor();
  await picture("company-settings-members");
  await button("Teams and Departments").click();
  await button("Night shift").waitFor();
  await picture("company-settings-teams");
  await button("Permissions").click();
  await page.getByText("Who can").waitFor();
  await picture("company-settings-permissions");

  // Saved first so that the publish picker below has this template to offer.
  await saveTemplate(page, "Weekly stocktake");
  await showCompany(page, "/templates");
  await button("Open a new dock").waitFor();
  await picture("company-templates");
  await button("Publish template").click();
  await page.getByRole("option", { name: "Weekly stocktake" }).click();
  await picture("company-template-publish");
});

walk("company reports", async ({ page, picture }) => {
  await showCompany(page, "/reports");
  const project = page.getByRole("button", { name: "Solar roofs for the docks" });
  await project.waitFor();
  await picture("report-health");
  await project.press("Enter");
  await page.getByRole("link", { name: "Open project" }).waitFor();
  await picture("report-project");
  await page.keyboard.press("Escape");
  await generateReport(page, "Tasks completed and overdue");
  await picture("report");
  // The range is changed before the second report is generated, so that picture shows the custom
  // range as well as the ranking.
  await pickOption(page, "Date range", "Custom range");
  await generateReport(page, "Team workload");
  await picture("report-ranked");
  // Comes last because the two reports generated above give the recent list something to show.
  await page.getByRole("button", { name: "Recent" }).click();
  await picture("report-recent");
});
