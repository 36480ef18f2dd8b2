// @vitest-environment jsdom
import type { SlackDestination, SlackStatusResponse } from "@shared/integrations/chat-destinations";
import { act, cleanup, fireEvent, render, screen, waitFor, within } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { clearClientDataCaches } from "../../data/client-caches";
import { ToastProvider } from "../../kit/toasts/toast-provider";
import { installBridge } from "../../testing/bridge";
import { holdRequests, settle } from "../../testing/slow-network";
import { discordDestinations } from "./discord-destinations";
import { DiscordSection, SlackSection } from "./sections";
import { slackStatus } from "./slack-status";

// The stores behind the sections, such as `slackStatus`, live at module level, so without clearing
// them a status that one test loaded or committed would still be there when the next one renders.
// Unmounting comes first, so no section is on screen while its data is dropped.
afterEach(() => {
  cleanup();
  clearClientDataCaches();
});

const AT = "2026-01-05T08:00:00.000Z";

/**
 * One string serves as id, name and channel id, so a test can find a row by the same word that it
 * expects in a request. `events` starts empty, so a click on an event's checkbox ticks it.
 */
const destination = (name: string): SlackDestination => ({
  id: name,
  name,
  channelId: name,
  channelName: name,
  events: [],
  enabled: true,
  health: "active",
  lastDeliveredAt: null,
  lastErrorCode: null,
  createdBy: null,
  createdAt: AT,
});

/**
 * A single available event lets the tests find the checkbox without a name. Two destinations let
 * one row's state be compared with the other's. The connection needs a reconnect while the
 * destinations are active, so both health words are there to be hidden from a manager.
 */
const STATUS: SlackStatusResponse = {
  connection: {
    workspaceId: "T",
    workspaceName: "Harbour",
    health: "reauth_required",
    connectedBy: null,
    connectedAt: AT,
  },
  destinations: [destination("docks"), destination("sales")],
  limit: 5,
  availableEvents: ["task.created"],
};

/**
 * The first status is answered at once, and requests are held only after "docks" is on screen;
 * held earlier, `findByText` would wait for an answer that never comes. In the tests, `reading(0)`
 * is therefore the first reload, not the first load. `getStatus` is also returned itself, so that
 * a test can change its answer.
 */
async function show(callerRole: "owner" | "manager" = "owner") {
  const getStatus = vi.fn(async () => STATUS);
  // Nothing is answered if the channel was removed before.
  const removeDestination = vi.fn(async () => undefined);
  const testDestination = vi.fn(async () => ({ delivered: true as const }));
  const updateDestination = vi.fn(async () => destination("docks"));
  installBridge({ slack: { getStatus, removeDestination, testDestination, updateDestination } });
  render(<SlackSection teamId="team" callerRole={callerRole} />, { wrapper: ToastProvider });
  await screen.findByText("docks");
  return {
    getStatus,
    updateDestination,
    reading: holdRequests(getStatus),
    removing: holdRequests(removeDestination),
    testing: holdRequests(testDestination),
    updating: holdRequests(updateDestination),
  };
}

const menuOf = (name: string) => screen.getByRole("button", { name: `Slack channel actions for ${name}` });

/**
 * The menu has the same accessible name as its button, so the role tells them apart. `within`
 * keeps an equal text elsewhere on the page from being clicked.
 */
function choose(name: string, item: string) {
  fireEvent.click(menuOf(name));
  fireEvent.click(within(screen.getByRole("menu", { name: `Slack channel actions for ${name}` })).getByText(item));
}

/**
 * The first "Remove" is the menu item, the second is the button that confirms it.
 */
function removeDocks() {
  choose("docks", "Remove");
  fireEvent.click(screen.getByRole("button", { name: "Remove" }));
}

it("doesn't show a removed channel again after a late answer", async () => {
  const { reading, removing } = await show();
  // Starts a reload before the removal, so its answer still contains "docks". The removal is
  // answered first and this older read last, the order in which a stale list could bring the
  // channel back.
  await settle(() => slackStatus.outdate());
  removeDocks();
  await removing(0).answer();
  await reading(0).answer();
  expect(screen.queryByText("docks")).toBeNull();
});

it("disables the menu of each channel until its own request is answered", async () => {
  const { testing } = await show();
  choose("docks", "Send test");
  choose("sales", "Send test");
  // Requests count from 0 in the order sent, so 1 is the test of "sales". It fails while the one
  // of "docks" is still waiting, which gives `[true, false]`.
  await testing(1).fail("SLACK_CHANNEL_NOT_JOINED");
  expect(["docks", "sales"].map((name) => menuOf(name).matches(":disabled"))).toEqual([true, false]);
});

it("keeps an event that somebody else ticked while the user ticked another", async () => {
  const { getStatus, updateDestination } = await show();
  choose("docks", "Edit events");
  fireEvent.click(screen.getByRole("checkbox"));
  // The dialog was opened on an empty list and the user ticked `task.created`. Meanwhile the
  // stored list became `["task.completed"]`. Saving reads the list again and replays the tick on
  // it, so both events are sent instead of the user's one.
  const ticked = { ...destination("docks"), events: ["task.completed" as const] };
  // Takes the place of the held answer, since the read before the write has to finish before the
  // update is sent.
  getStatus.mockResolvedValue({ ...STATUS, destinations: [ticked] });
  fireEvent.click(screen.getByRole("button", { name: "Save changes" }));
  await waitFor(() =>
    expect(updateDestination).toHaveBeenCalledWith("team", "docks", { events: ["task.completed", "task.created"] }),
  );
});

it("keeps the dialog open while it saves, and shows an error of a field that it doesn't have", async () => {
  const { reading, updating } = await show();
  choose("docks", "Edit events");
  fireEvent.click(screen.getByRole("checkbox"));
  fireEvent.click(screen.getByRole("button", { name: "Save changes" }));
  fireEvent.click(screen.getByRole("button", { name: "Close" }));
  // A change of events reads the list before it sends the update, so this read must be answered
  // first; until then there is no `updating(0)` to fail. The click on "Close" falls into that wait
  // and must leave the dialog open.
  await reading(0).answer();
  await updating(0).fail("SLACK_CHANNEL_NOT_FOUND");
  expect(screen.getByRole("dialog").textContent).toContain("That Slack channel no longer exists.");
});

// Uses the same status as the owner's tests, so the role alone makes the difference. `queryByRole`
// returns null when nothing matches, where `getByRole` would throw.
it("shows a team's manager neither health nor controls", async () => {
  await show("manager");
  expect(screen.queryByRole("button")).toBeNull();
  expect(screen.queryByText(/Active|Reconnect/)).toBeNull();
});

it("adds no Discord channel before it is known which events can be posted", async () => {
  const list = vi.fn<typeof window.discord.list>(async () => {
    throw { code: "REQUEST_FAILED", message: "Out of order" };
  });
  installBridge({ discord: { list } });
  render(<DiscordSection teamId="team" callerRole="owner" />, { wrapper: ToastProvider });
  await screen.findByText("Out of order");
  // A function, so that each check looks at the button as it is rendered then.
  const connect = () => screen.getByRole("button", { name: "Connect" });
  expect(connect().matches(":disabled")).toBe(true);

  list.mockResolvedValue({ destinations: [], limit: 5, availableEvents: ["task.assigned"] });
  // The reload is started outside of a user event, so `act` is needed to let React apply its
  // updates.
  act(() => discordDestinations.outdate());
  await waitFor(() => expect(connect().matches(":disabled")).toBe(false));
  fireEvent.click(connect());
  // The form opens with the available event ticked. Opened before the list had loaded, it would
  // have had no event to offer.
  expect(screen.getByRole("checkbox", { name: "Task assigned" }).matches(":checked")).toBe(true);
});

it("offers no channels of a Slack workspace that was connected before", async () => {
  await show();
  const listChannels = vi.fn<typeof window.slack.listChannels>(async () => ({
    channels: [{ id: "old", name: "old-channel", isPrivate: false, botIsMember: true }],
  }));
  installBridge({ slack: { getStatus: async () => STATUS, listChannels } });
  fireEvent.click(screen.getByRole("button", { name: "Add Slack channel" }));
  fireEvent.click(await screen.findByRole("combobox", { name: "Slack channel" }));
  await screen.findByText("#old-channel");

  // The load for the new workspace never ends, so a channel still on screen could only come from
  // the former workspace's list.
  listChannels.mockReturnValue(new Promise(() => {}));
  // Changing `workspaceId` from "T" to "other" changes the key of the channel list from "team T"
  // to "team other", though the team stays the same.
  act(() =>
    slackStatus.commit((status) => ({
      ...status,
      connection: status.connection && { ...status.connection, workspaceId: "other" },
    })),
  );
  expect(screen.queryByText("#old-channel")).toBeNull();
});

it("offers to reconnect Slack when its list of channels says that the access was removed", async () => {
  const withHealth = (health: "active" | "reauth_required") => ({
    ...STATUS,
    connection: STATUS.connection && { ...STATUS.connection, health },
  });
  const getStatus = vi.fn(async () => withHealth("active"));
  const listChannels = () => Promise.reject({ code: "SLACK_TOKEN_REVOKED" });
  installBridge({ slack: { getStatus, listChannels } });
  render(<SlackSection teamId="team" callerRole="owner" />, { wrapper: ToastProvider });
  await screen.findByText("docks");
  // Set before the dialog opens, so the first status says "active" and the next one
  // "reauth_required". The rejected channel list has to cause that second read, as nothing else in
  // the test asks for it.
  getStatus.mockResolvedValue(withHealth("reauth_required"));
  fireEvent.click(screen.getByRole("button", { name: "Add Slack channel" }));
  // The dialog is still open and hides the page behind it from the accessibility tree, so the
  // button is found only with `hidden`.
  await screen.findByRole("button", { name: "Reconnect Slack", hidden: true });
});
