import { showRoute } from "../controls";
import { walk } from "./walk";

const PAGES = [
  { name: "archive", route: "/home/archive", shows: "Learn to sail" },
  { name: "not-found", route: "/home/xyz", shows: "This page doesn't exist" },
  { name: "settings", route: "/home/settings", shows: "Back to app" },
];

walk("pages", async ({ page, picture }) => {
  for (const { name, route, shows } of PAGES) {
    await showRoute(page, route);
    await page.getByText(shows).first().waitFor();
    await picture(name);
  }
});

walk("what comes unasked", async ({ desk, page, picture }) => {
  const { id: ticketId } = await page.evaluate(() =>
    window.support.createTicket({ category: "bugs", subject: "Late reminders", body: "They come an hour late." }),
  );
  await desk.service.replyAsStaff({ ticketId, body: "Which time zone does your profile show?" });
  await page.getByText("Which time zone").waitFor();
  await picture("support-ticket");
  await desk.launch({ args: [(await desk.service.requestConsent({})).link] }).ended;
  await page.getByText("Teams to connect").waitFor();
  await picture("consent");
  await page.keyboard.press("Escape");
  await desk.service.warn({ email: desk.user.email, reason: "Please stop posting adverts in team channels." });
  await page.getByText("A moderator reviewed").waitFor();
  await picture("account-warning");
});
