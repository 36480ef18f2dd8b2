import type { SyncEvent } from "@shared/sync/events";
import { expect, it } from "vitest";
import { openDesk } from "./client";

it("hears what has changed on the service, again after the connection was cut", async () => {
  const desk = await openDesk();
  const { page } = await desk.startSignedIn();
  await page.evaluate(() => {
    const heard: string[] = [];
    Object.assign(window, { heard });
    window.sync.onEvent(({ type }) => heard.push(type));
  });
  const heard = () => page.evaluate(() => Reflect.get(window, "heard"));
  const connected = () => page.evaluate(async () => (await window.sync.getStatus()).connected);
  const change = (type: SyncEvent["type"]) => desk.service.sendEvent({ email: desk.user.email, event: { type } });

  await expect.poll(connected, { timeout: 10_000 }).toBe(true);
  await change("tasks.changed");
  await expect.poll(heard).toEqual(["tasks.changed"]);
  await desk.service.cutStreams();
  await expect.poll(connected).toBe(false);
  await expect.poll(connected, { timeout: 10_000 }).toBe(true);
  await change("notes.changed");
  await expect.poll(heard).toEqual(["tasks.changed", "notes.changed"]);
  const streams = (await desk.service.requests()).filter(({ path }) => path === "/sync/stream");
  expect(streams).toHaveLength(2);
});

it("enlarges the whole page, and captures no screen that nobody has chosen", async () => {
  const desk = await openDesk();
  const { page } = await desk.start();
  await page.getByLabel("Email").first().waitFor();
  const width = () => page.evaluate(() => innerWidth);
  const before = await width();
  await page.evaluate(() => window.app.setTextZoom(1.25));
  await expect.poll(width).toBe(before / 1.25);
  await page.reload();
  await page.evaluate(() => window.app.setTextZoom(1));
  await expect.poll(width).toBe(before);

  const capture = page.evaluate(() => navigator.mediaDevices.getDisplayMedia({ video: true }).then(() => "captured"));
  await expect(capture).rejects.toThrow("Permission denied");
  const [source] = await page.evaluate(() => window.screenCapture.listSources());
  expect(source).toMatchObject({ type: "screen", thumbnailDataUrl: expect.stringMatching(/^data:image\/png/) });
});
