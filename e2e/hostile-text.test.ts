import { expect, it } from "vitest";
import { encodePng } from "../local-service/seeds/drawn-picture";
import { replaceCalendars } from "./calendar-steps";
import { findChannel } from "./channels";
import { openDesk } from "./client";
import { button, showRoute } from "./controls";
import { noteBody } from "./note-steps";
import { findCutOff } from "./screens/overflow";
import { findTeamId } from "./teams";

/** A text with markup, a script link, a character that reverses the direction, and a word too long for its line. */
const TEXT = `<img src=x onerror="ran=1">[a](javascript:ran=1)\u202e${"W".repeat(15)}`;

const FIELDS = {
  accounts: ["displayName"],
  approvals: ["title", "description"],
  "automation-rules": ["name"],
  "channel-messages": ["text"],
  channels: ["topic"],
  notes: ["title", "bodyHtml"],
  notifications: ["title", "body"],
  "project-status-reports": ["summary", "nextSteps"],
  projects: ["title", "description"],
  "support-tickets": ["subject"],
  tasks: ["title", "description"],
  "team-files": ["name"],
  "team-notes": ["title", "bodyHtml"],
  teams: ["name", "description"],
};

it("shows what others wrote as text that runs nothing and keeps its place", async () => {
  const desk = await openDesk();
  const teams = await desk.service.owned({ collection: "teams", email: desk.user.email });
  const idOf = (name: string) => teams.find((team) => team.name === name)?.id ?? expect.unreachable(name);
  const [team, company] = [`/home/teams/${idOf("Spring launch")}`, `/company/${idOf("Harbour Cycles")}`];
  const reports = await desk.service.owned({ collection: "project-status-reports", email: desk.user.email });
  for (const [collection, fields] of Object.entries(FIELDS)) {
    await desk.service.changeAll({ collection, changes: Object.fromEntries(fields.map((field) => [field, TEXT])) });
  }
  // The window would complain on its console if it tried to load this picture.
  await desk.service.changeAll({ collection: "accounts", changes: { avatarUrl: "file://elsewhere.example/a.png" } });
  const file = { id: crypto.randomUUID(), kind: "google_drive", externalId: "a", name: TEXT, mimeType: "text/csv" };
  const driveLinks = [{ ...file, webViewLink: "https://elsewhere.example/sign-in" }];
  await desk.service.changeAll({ collection: "channel-messages", changes: { driveLinks } });
  const [ticket] = await desk.service.owned({ collection: "support-tickets", email: desk.user.email });
  await desk.service.replyAsStaff({ ticketId: String(ticket?.id), body: TEXT });
  const noon = new Date(new Date().setHours(12, 0, 0, 0)).toISOString();
  const huge = TEXT + "W".repeat(20_000);
  const event = { externalId: "visit", title: huge, description: huge, location: huge, startDate: noon };
  await replaceCalendars(desk, { events: [event] });

  const { page } = await desk.startAs("maja");
  for (const route of [
    "/home",
    "/home/inbox",
    "/home/notes",
    "/home/calendar",
    "/home/calendar?mode=week&source=google",
    "/home/settings?panel=support",
    `/home/settings?panel=support&ticket=${ticket?.id}`,
    team,
    `${team}?tab=messages`,
    `${team}?tab=members`,
    `${team}?tab=work&section=tasks&view=board`,
    `${team}?tab=work&section=notes`,
    `${team}?tab=work&section=files`,
    `${team}?tab=work&section=projects&project=${reports[0]?.projectId}&view=updates`,
    `${company}/approvals`,
    `${company}/automations`,
    `${company}/departments`,
    `${company}/reports`,
  ]) {
    await showRoute(page, route);
    await page.locator("#main-content").getByText("onerror").filter({ visible: true }).first().waitFor();
    expect(await findCutOff(page), route).toEqual([]);
    if (route.endsWith("tab=messages")) {
      await page.locator(".link-card").getByText("elsewhere.example", { exact: true }).first().waitFor();
    }
  }
  expect(await page.evaluate(() => "ran" in window)).toBe(false);
});

it("joins no call by a link, whatever its text says", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  const { teamId, channelId } = await findChannel(page, "standup");
  await page.evaluate(([team, room]) => window.teams.startCall(team, room, { mode: "voice" }), [
    teamId,
    channelId,
  ] as const);
  const room = `/home/teams/${teamId}?tab=voice&channel=${channelId}`;
  const [note] = await desk.service.owned({ collection: "team-notes", email: desk.user.email });
  const bodyHtml = `<a href="${room}">Price list</a>`;
  await desk.service.change({ collection: "team-notes", id: String(note?.id), changes: { bodyHtml } });

  const open = (route: string) => desk.launch({ args: [`tarnivex://app${route}`] }).ended;
  for (const follow of [
    () => open(`${room}&joinCall=1`),
    async () => {
      await open(`/home/settings?returnTo=${encodeURIComponent(`${room}&joinCall=1`)}`);
      await button(page, "Back to app").click();
    },
    async () => {
      await open(`/home/teams/${teamId}?tab=work&section=notes&note=${note?.id}`);
      await noteBody(page).getByText("Price list").click();
    },
  ]) {
    await showRoute(page, "/home");
    await button(page, "Join voice call").waitFor({ state: "detached" });
    await follow();
    await button(page, "Join voice call").waitFor();
    // Joining would begin with the same request, so it would have been sent by now.
    await page.evaluate((id) => window.teams.listActiveCalls(id), teamId);
    await page.evaluate(() => window.auth.me());
    expect((await desk.service.requests()).filter(({ path }) => path.endsWith("/join"))).toEqual([]);
  }
});

/** A black picture, with one bit for each point. */
const drawSquare = (side: number) =>
  `data:image/png;base64,${Buffer.from(encodePng(side, side, [1, 0], new Uint8Array(side * (1 + side / 8)))).toString("base64")}`;
const SMALL_PICTURE = drawSquare(80);
/** Has only 64 KB. */
const HUGE_PICTURE = drawSquare(23_000);

it("opens what was made to stop the window", async () => {
  const desk = await openDesk();
  const { page } = await desk.startAs("maja");
  const team = `/home/teams/${await findTeamId(page, "Spring launch")}`;
  const picture = page.locator(".ui-avatar img").first();
  for (const [avatarUrl, state] of [[SMALL_PICTURE, "visible"] as const, [HUGE_PICTURE, "detached"] as const]) {
    await desk.service.changeAll({ collection: "accounts", changes: { avatarUrl } });
    await page.reload();
    await showRoute(page, `${team}?tab=members`);
    await page.getByText("@priya").waitFor();
    await picture.waitFor({ state });
  }

  const [note] = await desk.service.owned({ collection: "team-notes", email: desk.user.email });
  const marks = Array.from({ length: 300 }, (_, index) => `<b x${index}>`).join("");
  const names = Array.from({ length: 160_000 }, (_, index) => String.fromCodePoint(0x20000 + index));
  // Each has its own word, because the earlier text is shown until the new one is read.
  const texts = {
    Rope: "<ul><li>Rope".repeat(30_000),
    Oars: "<strong>Oars<em>".repeat(30_000),
    Keel: `<template><p>${marks}${"<p>Keel".repeat(3000)}`,
    Sail: `<p>Sail</p><p dir="a&#117;to">${"<i>1</i>".repeat(40_000)}`,
    Mast: `<p>Mast</p><body ${names.join(" ")}>`,
    "@maja": "@maja ".repeat(80_000),
  };
  for (const [word, bodyHtml] of Object.entries(texts)) {
    await showRoute(page, "/home");
    await desk.service.change({ collection: "team-notes", id: String(note?.id), changes: { bodyHtml, pinned: true } });
    await showRoute(page, `${team}?tab=work&section=notes&note=${note?.id}`);
    await noteBody(page).getByText(word).first().waitFor({ timeout: 15_000 });
  }
});
