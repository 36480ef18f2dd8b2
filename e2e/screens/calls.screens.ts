/*
 * Follows one voice call from lobby to crowded room, with a second signed-in client as the other
 * speaker. The page under test joins late, shares its screen, then watches the other share. Silent
 * seats added through the service fill the room without needing a client for each person.
 */
import { findCallId, showStandup } from "../calls";
import { showRoute } from "../controls";
import { walk } from "./walk";

walk("calls", async ({ page, picture, desk }) => {
  const press = (name: string) => page.getByRole("button", { name, exact: true }).first().click();
  const { teamId, route } = await showStandup(page);
  await press("Push to talk");
  await picture("voice-lobby");
  // Puts the mode back after the lobby picture, so the call is not joined with push to talk.
  await press("Voice activity");

  const { page: priya } = await desk.startAs("priya");
  await showStandup(priya);
  await priya.getByRole("button", { name: "Start voice" }).click();
  await page.getByText("Hop in.").waitFor();
  const { members } = await page.evaluate((id) => window.teams.listMembers(id), teamId);
  // A member without a user becomes an empty string, which matches neither name.
  const userIds = members.filter(({ user }) => /jonas|tomas/.test(user?.username ?? "")).map(({ userId }) => userId);
  await desk.service.addSilentSeats({ callId: await findCallId(page, teamId), userIds });
  // isVisible answers at once without waiting. The button is pressed just when it is offered, as
  // the details may already be open.
  if (await page.getByRole("button", { name: "Room details", exact: true }).isVisible()) {
    await press("Room details");
  }
  await page.getByRole("list", { name: "Participants" }).getByText("Jonas Weber").waitFor();
  await picture("voice-room-details");
  await press("Close room details");

  await press("Join voice call");
  // Priya, the two silent seats and this page's own user make four.
  await page.getByText("4 in call").waitFor();
  await page.getByRole("button", { name: "Mute" }).waitFor();
  await press("Dismiss");
  await picture("call-tiles");
  await press("Choose microphone");
  await page.getByRole("menuitemradio", { name: "Push to talk" }).click();
  await picture("call-microphone-menu");
  await page.keyboard.press("Escape");

  await press("Share your screen");
  await press("Entire screen");
  await picture("call-share-picker");
  await press("Go Live");
  await page.getByRole("dialog").waitFor({ state: "detached" });
  await picture("call-sharing");
  await press("Stop sharing");

  await priya.getByRole("button", { name: "Share your screen" }).click();
  // A double click picks the screen and starts sharing, without the separate Go Live step used
  // above.
  await priya.getByRole("button", { name: "Entire screen" }).dblclick();
  await page.getByRole("figure", { name: "Priya Nair is presenting" }).waitFor();
  await press("Open chat");
  await page.getByText("Two minutes").waitFor();
  await picture("call");

  await showRoute(page, `/home/teams/${teamId}`);
  await page.locator(".up-next").first().waitFor();
  await picture("call-mini");

  await showRoute(page, route);
  const { ids } = await desk.service.addMembers({ teamId, count: 21 });
  // The call id is looked up again, and the 21 new members take seats in the call.
  await desk.service.addSilentSeats({ callId: await findCallId(page, teamId), userIds: ids });
  // The presentation ends first, so that the room goes back to tiles before the crowded layout is
  // awaited.
  await priya.getByRole("button", { name: "Stop sharing" }).first().click();
  await page.locator('.call-tiles[data-count="many"]').waitFor();
  await picture("call-many");
});
