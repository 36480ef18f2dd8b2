import { expect, it } from "vitest";
import { openDesk, waitForOpened } from "./client";

it("connects a work tool in the browser", async () => {
  const desk = await openDesk();
  const client = await desk.startSignedIn();
  const { page } = client;
  const open = async (link: string) => expect(await desk.launch({ args: [link] }).ended).toBe(0);

  const connected = page.evaluate(() => window.trello.connect(null));
  const address = await waitForOpened(client);
  await open((await desk.service.consent({ address })).link);
  expect(await connected).toMatchObject({ memberName: "maja", health: "active" });
  expect(await page.evaluate(() => window.trello.listBoards(null))).toMatchObject({
    boards: [{ name: "Workshop repairs" }],
  });
});
