/*
 * Times two things in the settings: changing from panel to panel, and typing a reply in a ticket
 * with a long conversation. One desk and one signed-in page serve both parts, so their order
 * counts: the panel rounds come first, then the requests they caused are counted, and after that
 * the page moves on to the ticket. The ticket is created through the page, but its messages are
 * written straight into the service's record.
 */
import { randomUUID } from "node:crypto";
import type { Page } from "playwright-core";
import { it } from "vitest";
import { type Desk, openDesk } from "../client";
import { button } from "../controls";
import { showPanel } from "../settings";
import { printTable } from "./figures";
import { type Measure, measureSteps, printWorks } from "./main-thread";
import { aimAt } from "./task-steps";

const ROUNDS = 10;
const KEYS = 40;
const MESSAGES = 200;

const PANELS = [
  "Security",
  "Privacy & data",
  "Preferences",
  "Integrations",
  "Connected apps",
  "Accessibility",
  "Keyboard shortcuts",
  "Contact support",
  "Safety",
  "About Tarnivex",
  "Profile",
];

async function changePanels(page: Page, measure: Measure) {
  for (let round = 0; round < ROUNDS; round += 1) {
    for (const panel of PANELS) {
      await measure(`to ${panel}`, { act: await aimAt(button(page, panel)), shows: "#main-content", restMs: 100 });
    }
    // Leaving and reopening the settings is not measured. With the first opening in the test, ten
    // rounds make eleven, which is the number in the table's title.
    await button(page, "Back to app").click();
    await button(page, "Settings").click();
    await page.getByText("Signed in with").waitFor();
  }
}

async function openLongTicket(page: Page, { service, user }: Desk) {
  const { id } = await page.evaluate(() =>
    window.support.createTicket({ category: "bugs", subject: "A long talk", body: "It began on Monday morning." }),
  );
  const ticket = (await service.owned({ collection: "support-tickets", email: user.email })).find(
    (owned) => owned.id === id,
  );
  // Without a ticket or a list of messages, `opening` is undefined. Spreading that adds nothing,
  // so the messages would have only an id and an author.
  const [opening] = Array.isArray(ticket?.messages) ? ticket.messages : [];
  const messages = Array.from({ length: MESSAGES }, (_, index) => ({
    ...opening,
    id: randomUUID(),
    authorKind: index % 2 === 0 ? "user" : "staff",
  }));
  await service.change({ collection: "support-tickets", id, changes: { messages } });
  // The record is changed before the ticket is opened, since the other order could show the
  // conversation as it was before.
  await showPanel(page, `support&ticket=${id}`);
  // The click gives the field the focus, which the key presses need because they name no element.
  await page.getByLabel("Reply").click();
}

it("changes between the settings' panels, and types a reply under 200 messages", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  await showPanel(page, "profile");
  await page.getByText("Signed in with").waitFor();
  printWorks("Settings (aim: under 50 ms)", await measureSteps(page, (measure) => changePanels(page, measure)));

  const asked = (await desk.service.requests()).filter(({ path }) => path === "/auth/me/methods").length;
  printTable(`Opened ${ROUNDS + 1} times`, { "reads of the sign-in methods": { figure: asked, limit: 1 } });

  await openLongTicket(page, desk);
  const typed = await measureSteps(page, async (measure) => {
    for (let key = 0; key < KEYS; key += 1) {
      await measure("a key in the reply", { act: () => page.keyboard.press("a"), shows: ".ticket__composer" });
    }
  });
  printWorks(`Under ${MESSAGES} messages (aim: under 50 ms)`, typed);
});
