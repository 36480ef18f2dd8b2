/*
 * Walks the app and saves screenshots of its controls and screens, each in a light and a dark
 * version. The tests share one helper for the saving, and one table lists the signed-in screens
 * that need no more than a route and a text to wait for. Screens that need clicks or outside
 * events are reached step by step, so the order of those lines matters: each picture shows what
 * the steps before it left open.
 */
import { join } from "node:path";
import type { Page } from "playwright-core";
import { it } from "vitest";
import { A_TASK, openDesk, signIn } from "./client";
import { showRoute, visitControls } from "./controls";
import { showTeamTasks } from "./teams";

const folder = process.env.TARNIVEX_SCREENS ?? "screens";
const THEMES = ["light", "dark"] as const;

/**
 * Writes two files for a name: "tasks" becomes tasks-light.png and tasks-dark.png. The page is
 * left in the dark theme, which does no harm to the next call because it sets the theme again
 * before each shot.
 */
async function picture(page: Page, name: string): Promise<void> {
  for (const theme of THEMES) {
    await page.evaluate((value) => document.documentElement.setAttribute("data-theme", value), theme);
    await page.screenshot({ path: join(folder, `${name}-${theme}.png`), animations: "disabled" });
  }
}

/**
 * Pressed also forces hover, as a real pointer is over whatever it presses. Focus goes to buttons
 * and inputs alone, while the other two reach all descendants of the marked element.
 */
const FORCED_STATES = {
  '[data-state="Hover"] *': ["hover"],
  '[data-state="Pressed"] *': ["hover", "active"],
  '[data-state="Focus"] :is(button, input)': ["focus", "focus-visible"],
};

/** Every control in the states that otherwise take a pointer or a key. */
async function drawControls(page: Page): Promise<void> {
  // Forcing pseudo-classes is a DevTools protocol feature, so this needs a Chromium browser.
  const devtools = await page.context().newCDPSession(page);
  await devtools.send("DOM.enable");
  // The CSS domain depends on the DOM domain, which is why that one is enabled first.
  await devtools.send("CSS.enable");
  await visitControls(page, async (group) => {
    // Asked for again in each callback, because node ids from an earlier document may no longer
    // fit what is now drawn.
    const { root } = await devtools.send("DOM.getDocument");
    for (const [selector, forcedPseudoClasses] of Object.entries(FORCED_STATES)) {
      const { nodeIds } = await devtools.send("DOM.querySelectorAll", { nodeId: root.nodeId, selector });
      for (const nodeId of nodeIds) {
        await devtools.send("CSS.forcePseudoState", { nodeId, forcedPseudoClasses });
      }
    }
    await picture(page, `controls-${group}`);
  });
}

/** One line a screen: where it is, and what shows that it stands. */
const SIGNED_IN = [
  { name: "archive", route: "/home/archive", shows: "Learn to sail" },
  { name: "not-found", route: "/home/xyz", shows: "This page doesn't exist" },
  { name: "settings", route: "/home/settings", shows: "Back to app" },
  { name: "tasks", route: "/home/tasks", shows: A_TASK },
  { name: "tasks-board", route: "/home/tasks?view=board", shows: "Pick the next book for the reading circle" },
  { name: "tasks-table", route: "/home/tasks?view=table", shows: "Priority" },
  { name: "tasks-timeline", route: "/home/tasks?view=timeline", shows: "Unscheduled" },
  { name: "categories", route: "/home/tasks?categories=1", shows: "Manage categories" },
];

it("draws every control in every state", async () => {
  const desk = await openDesk();
  const { page } = await desk.start();
  await drawControls(page);
});

it("draws every main screen", async () => {
  const desk = await openDesk();
  const { page } = await desk.start();
  // The splash would otherwise cover the first picture.
  await page.locator("#boot-splash").waitFor({ state: "detached" });
  await picture(page, "sign-in");
  await page.getByRole("button", { name: "Create an account" }).click();
  await picture(page, "sign-up");
  await page.getByRole("button", { name: "Log in" }).last().click();
  await signIn(page, desk.user);
  await page.locator("#main-content").waitFor();
  for (const { name, route, shows } of SIGNED_IN) {
    await showRoute(page, route);
    await page.getByText(shows).first().waitFor();
    // Parks the pointer in the corner so that no row or button is drawn hovered.
    await page.mouse.move(0, 0);
    await picture(page, name);
  }
  // The last route in the table opens the categories on top of the tasks, so they are closed
  // before moving on.
  await page.keyboard.press("Escape");
  await showTeamTasks(page, "Spring launch");
  await page.getByText("Brief the weekend helpers").waitFor();
  await picture(page, "team-tasks");
  await page.getByText("Test the rental app on the quay").click();
  await page.getByRole("button", { name: "Link issue or PR" }).click();
  // This button stands for a loaded list; without the wait the picture could show the picker still
  // loading.
  await page.getByRole("button", { name: "Load more" }).waitFor();
  await picture(page, "github-picker");
  await page.keyboard.press("Escape");
  await page.getByRole("button", { name: "Link file" }).click();
  await page.getByRole("menuitem", { name: "Google Drive" }).click();
  await page.getByText("Dock permit, Fish Market.pdf").click();
  await picture(page, "drive-picker");
  await page.keyboard.press("Escape");
  await showRoute(page, "/home/tasks");
  await page.getByText("Bake the cake").first().click();
  await page.getByLabel("Task title").waitFor();
  await picture(page, "task-panel");
  await page.getByRole("button", { name: "Add link" }).click();
  await page.getByRole("menuitem", { name: "Figma" }).click();
  await page.getByRole("list", { name: "Figma files" }).waitFor();
  await picture(page, "figma-picker");
  await page.keyboard.press("Escape");
  await page.getByRole("button", { name: "New task" }).last().click();
  await page.getByRole("dialog", { name: "New task" }).waitFor();
  await picture(page, "task-form");
});

it("draws what comes to the user unasked", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  // The ticket is made from the page, and its id is carried to the service so that the staff reply
  // lands on the same ticket.
  const { id: ticketId } = await page.evaluate(() =>
    window.support.createTicket({ category: "bugs", subject: "Late reminders", body: "They come an hour late." }),
  );
  await desk.service.replyAsStaff({ ticketId, body: "Which time zone does your profile show?" });
  await page.getByText("Which time zone").waitFor();
  await picture(page, "support-ticket");
  // A second launch receives the link as an argument and is awaited until it ends; the consent
  // request is then expected in the page that was already open.
  await desk.launch({ args: [(await desk.service.requestConsent({})).link] }).ended;
  await page.getByText("Teams to connect").waitFor();
  await picture(page, "consent");
  await page.keyboard.press("Escape");
  await desk.service.warn({ email: desk.user.email, reason: "Please stop posting adverts in team channels." });
  await page.getByText("A moderator reviewed").waitFor();
  await picture(page, "account-warning");
});
