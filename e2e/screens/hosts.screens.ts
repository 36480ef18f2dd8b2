import type { UpdateStatus } from "@shared/updates";
import type { Page } from "playwright-core";
import { expect } from "vitest";
import { failures } from "../../local-service/controls";
import { isStreamUp, showTasks, signIn } from "../client";
import { goOffline } from "../controls";
import { walk } from "./walk";

walk("support ticket", async ({ desk, page, picture }) => {
  const { id: ticketId } = await page.evaluate(() =>
    window.support.createTicket({ category: "bugs", subject: "Late reminders", body: "They come an hour late." }),
  );
  await desk.service.replyAsStaff({ ticketId, body: "Which time zone does your profile show?" });
  await page.getByText("Which time zone").waitFor();
  await picture("support-ticket");
  await page.getByRole("button", { name: "Close ticket" }).click();
  await picture("support-ticket-closing");
  await page.keyboard.press("Escape");
  await page.getByRole("alertdialog").waitFor({ state: "detached" });
  await page.keyboard.press("Escape");
  await page.locator(".support-dock").waitFor({ state: "detached" });
  await picture("support-ticket-hidden");
});

walk("questions from outside", async ({ desk, page, picture }) => {
  const open = ({ link }: { link: string }) => desk.launch({ args: [link] }).ended;
  await open(await desk.service.requestConsent({}));
  await page.getByText("Teams to connect").waitFor();
  await picture("consent");
  await page.keyboard.press("Escape");
  await open(await desk.service.requestConsent({ seconds: 0 }));
  await page.getByText("This request expired").waitFor();
  await picture("consent-expired");
  await page.keyboard.press("Escape");
  await open(await desk.service.slackLink());
  await page.getByRole("button", { name: "Link account" }).waitFor();
  await picture("slack-link");
  await page.getByRole("button", { name: "Link account" }).click();
  await page.getByText("Slack account linked").waitFor();
  await picture("toast");
  await desk.service.warn({ email: desk.user.email, reason: "Please stop posting adverts in team channels." });
  await page.getByText("A moderator reviewed").waitFor();
  await picture("account-warning");
});

walk(
  "banners",
  async ({ desk, page, picture }) => {
    const goOnline = await goOffline(page);
    await page.getByText("You're offline.").waitFor();
    await picture("offline");
    await goOnline();
    await page.getByText("You're offline.").waitFor({ state: "detached" });
    const { link } = await desk.service.impersonate({ staff: desk.user.email, target: "priya@harbourcycles.com" });
    await desk.launch({ args: [link] }).ended;
    await page.getByText("Staff view").waitFor();
    await picture("impersonation");
    await desk.service.interfere({ request: "GET /reports/mine", failure: failures.rateLimited(90) });
    await page.evaluate(() => window.trustSafety.listMyReports({}).catch(() => {}));
    await page.getByText("Sync paused").waitFor();
    await picture("rate-limit");
  },
  { expectedErrors: /429/ },
);

walk(
  "cut stream",
  async ({ desk, page, picture }) => {
    await expect.poll(() => isStreamUp(page)).toBe(true);
    await desk.service.interfere({ request: "GET /sync/stream", times: 100, failure: failures.unavailable });
    await desk.service.cutStreams();
    await page.getByText("Reconnecting to Tarnivex").waitFor();
    await picture("reconnecting");
  },
  { expectedErrors: /503|stream/i },
);

walk("first start of a version", async ({ desk, page, picture, reload }) => {
  const id = await page.evaluate(async () => {
    localStorage.setItem("tarnivex.whatsNew.lastSeenVersion", "0.9.0");
    return (await window.auth.getSession()).activeUserId ?? "";
  });
  await desk.service.change({ collection: "accounts", id, changes: { emailVerifiedAt: null } });
  await page.evaluate(() => window.auth.refresh());
  await reload();
  await page.getByRole("dialog", { name: "What's new" }).waitFor();
  await picture("whats-new");
  await page.keyboard.press("Escape");
  await page.getByRole("button", { name: "Resend" }).click();
  await picture("verify-email-note");
});

const [version, checkedAt] = ["1.1.0", new Date().toISOString()];
const UPDATE_STATES: [name: string, shows: string, UpdateStatus][] = [
  ["available", "is available", { state: "available", version, checkedAt }],
  ["downloading", "Downloading update", { state: "downloading", percent: 40, transferred: 4e7, total: 1e8 }],
  ["failed", "Update didn't download", { state: "error", source: "download", message: "", checkedAt }],
  ["ready", "Restart to update", { state: "downloaded", version }],
  ["installing", "Updating Tarnivex", { state: "installing", version }],
];

/** Shows the interface a state of the updater, because only a packaged client has real updates. */
const pretend = (page: Page, status: UpdateStatus) =>
  page.evaluate(`debug.emit("updater:status", ${JSON.stringify(status)})`);

walk(
  "updates",
  async ({ desk, page, picture }) => {
    await pretend(page, { state: "downloaded", version });
    await picture("sign-in-update");
    await signIn(page, desk.user);
    await showTasks(page);
    for (const [name, shows, status] of UPDATE_STATES) {
      await pretend(page, status);
      await page.getByText(shows).waitFor();
      await picture(`update-${name}`);
    }
  },
  { signedOut: true, env: { TARNIVEX_DEBUG: "1" } },
);

walk(
  "required update",
  async ({ page, picture }) => {
    await page.getByText("Update required to continue").waitFor();
    await picture("update-required");
  },
  { signedOut: true, env: { TARNIVEX_DEV_UPDATE_POLICY: "required" } },
);
