import { expect, it, vi } from "vitest";
import { openDesk, openedOutside } from "./client";

it("connects a work tool in the browser", async () => {
  const desk = await openDesk();
  const client = await desk.startSignedIn();
  const { page, reports } = client;
  const open = async (link: string) => expect(await desk.launch({ args: [link] }).ended).toBe(0);

  const connected = page.evaluate(() => window.trello.connect(null));
  const address = await vi.waitUntil(() => openedOutside({ reports })[0]);
  await open((await desk.service.consent({ address })).link);
  expect(await connected).toMatchObject({ memberName: "maja", health: "active" });
  expect(await page.evaluate(() => window.trello.listBoards(null))).toMatchObject({
    boards: [{ name: "Workshop repairs" }],
  });
});
