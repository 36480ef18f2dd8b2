// @vitest-environment jsdom
import { cleanup, screen, waitFor } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { type TeamPage, useTeamPage } from "../../core/teams/page-context";
import { clearClientDataCaches } from "../../data/client-caches";
import { dispatchTeamsDataChanged, type TeamsChanged } from "../../data/data-events";
import { ACTIVE_MESSAGE_POLL_MS, SYNC_FALLBACK_POLL_MS } from "../../data/polling";
import { aChannel } from "../../testing/channels";
import { holdRequests, settle } from "../../testing/slow-network";
import { press } from "../../testing/steps";
import { serveTeams } from "../../testing/team-page";
import { aMember, aTeam } from "../../testing/teams";
import { TEAM_TABS } from "./tabs-table";

/** All values with which a tab was rendered. */
let drawn: TeamPage[] = [];

/**
 * Replaces the panel of each tab below. It records the context at every draw, so tests can check
 * the values and count the redraws without loading real panels.
 */
function Probe() {
  drawn.push(useTeamPage());
  return null;
}
for (const tab of Object.values(TEAM_TABS)) {
  tab.panel = { load: async () => Probe, loaded: Probe };
}

/**
 * Undefined until a tab is drawn, which is the case while only the public preview or a skeleton is
 * shown.
 */
const page = () => drawn.at(-1);
const idsOf = (list: readonly { id: string }[] = []) => list.map(({ id }) => id);
const loaded = () => waitFor(() => expect(page()?.hasLoaded).toBe(true));
const announce = (change: TeamsChanged) => settle(() => dispatchTeamsDataChanged(change));
const go = (route: string) => settle(() => location.assign(`#${route}`));

// The caches, the fake timers and `drawn` outlive a test and would otherwise carry over into the
// next one.
afterEach(() => {
  cleanup();
  clearClientDataCaches();
  vi.useRealTimers();
  drawn = [];
});

// The list is enough to draw the heading, but the sections wait for the role in the service's own
// answer. Until then the members haven't loaded, so the toolbar leaves out the invite button.
it("opens a listed team before the service answers, then asks once for each section", async () => {
  const service = serveTeams(aTeam("docks", { callerRole: "owner" }));
  const team = holdRequests(service.get);
  service.open("/home/teams/docks");
  await screen.findByRole("heading", { name: "docks · Overview" });
  expect(screen.queryByRole("button", { name: "Invite" })).toBeNull();
  expect(service.listMembers).not.toHaveBeenCalled();

  await team(0).answer();
  await screen.findByRole("button", { name: "Invite" });
  // Invitations stay at 0 because neither the members tab nor the invite dialog has been opened.
  const { get, listMembers, listChannels, listRoles, listInvitations } = service;
  const asked = [get, listMembers, listChannels, listRoles, listInvitations].map(({ mock }) => mock.calls.length);
  expect(asked).toEqual([1, 1, 1, 1, 0]);
});

// Without a role the sections have no key to load by. The voice tab stays in the address because
// tabs are only refused to a known role.
it("asks for no section of a team that the user isn't in, and stays on it", async () => {
  const service = serveTeams(aTeam("forum", { callerRole: null, privacy: "public" }));
  service.open("/home/teams/forum?tab=voice");
  await screen.findByText("Public team · 0 members");
  await announce({ scope: "full" });
  expect([service.listMembers, service.listChannels, service.listRoles].flatMap(({ mock }) => mock.calls)).toEqual([]);
  expect(location.hash).toBe("#/home/teams/forum?tab=voice");

  // The user now has a role in the same team, so the page that is already open has to load the
  // sections.
  service.teams[0] = aTeam("forum");
  await announce({ scope: "full" });
  await loaded();
});

// A guest may not see the members tab, so the page moves to the overview. `showInvite` is derived
// from the role and has to change with it.
it("follows a changed role at once, and leaves a tab that it doesn't allow", async () => {
  const service = serveTeams(aTeam("docks", { callerRole: "owner" }));
  service.open("/home/teams/docks?tab=members");
  await loaded();
  const members = holdRequests(service.listMembers);
  service.teams[0] = aTeam("docks", { callerRole: "guest" });
  await announce({ teamId: "docks", scope: "members" });
  await members(0).answer();
  expect([page()?.callerRole, page()?.showInvite]).toEqual(["guest", false]);
  await waitFor(() => expect(location.hash).toBe("#/home/teams/docks?tab=overview"));
});

it("keeps a section whose reload fails, and says so", async () => {
  const service = serveTeams(aTeam("docks"));
  // A section that is refused because of the role still counts as loaded and raises no alert.
  service.listRoles.mockRejectedValue({ code: "INSUFFICIENT_ROLE" });
  service.open("/home/teams/docks");
  await loaded();
  expect(screen.queryByRole("alert")).toBeNull();

  // Fails only once, so that the retry below succeeds and the alert goes away.
  service.listMembers.mockRejectedValueOnce({ code: "INTERNAL_ERROR" });
  await announce({ teamId: "docks", scope: "members" });
  expect(screen.getByRole("alert").textContent).toContain("Some team data could not be loaded");
  expect(page()?.members).toHaveLength(1);
  await settle(() => press("Try again"));
  expect(screen.queryByRole("alert")).toBeNull();
});

it("reloads the members regularly only while they are shown", async () => {
  vi.useFakeTimers({ toFake: ["setInterval", "clearInterval"], shouldAdvanceTime: true });
  // The count matches the one member that is served. With another number the list would count as
  // stale and be polled on the overview too.
  const service = serveTeams(aTeam("docks", { memberCount: 1 }));
  const poll = () => settle(() => vi.advanceTimersByTime(ACTIVE_MESSAGE_POLL_MS));
  service.open("/home/teams/docks");
  await loaded();
  await poll();
  expect(service.listMembers).toHaveBeenCalledTimes(1);

  await go("/home/teams/docks?tab=members");
  await waitFor(() => expect(page()?.activeTab).toBe("members"));
  await settle();
  // The second request brings the same members, so it must not cause another draw.
  const draws = drawn.length;
  await poll();
  expect([service.listMembers.mock.calls.length, drawn.length]).toEqual([2, draws]);
});

it("reloads a team regularly while the event stream is interrupted", async () => {
  vi.useFakeTimers({ toFake: ["setInterval", "clearInterval", "Date"], shouldAdvanceTime: true });
  const service = serveTeams(aTeam("docks", { memberCount: 1 }));
  service.open("/home/teams/docks");
  await loaded();
  // No change is announced, so only the fallback polling can bring the new channel onto the page.
  service.listChannels.mockResolvedValue({ channels: [aChannel("quay")] });
  await settle(() => vi.advanceTimersByTime(SYNC_FALLBACK_POLL_MS));
  await waitFor(() => expect(idsOf(page()?.channels)).toEqual(["quay"]));
});

it("loads the teams above a sub-team once, and offers the parent's members on the members tab", async () => {
  const service = serveTeams(
    aTeam("company", { callerRole: null }),
    aTeam("shop", { parentTeamId: "company" }),
    aTeam("desk", { parentTeamId: "shop" }),
  );
  // Priya is in all of these teams and Jonas only in the shop, which leaves him as the one person
  // to offer in the desk.
  service.listMembers.mockImplementation(async (teamId) => ({
    members: [aMember("priya"), ...(teamId === "shop" ? [aMember("jonas")] : [])],
  }));
  service.open("/home/teams/shop");
  await loaded();
  const team = holdRequests(service.get);
  await go("/home/teams/desk?tab=members");
  await waitFor(() => expect(page()?.team.id).toBe("desk"));
  // The requests are still held, so this chain comes from the list of teams.
  expect(idsOf(page()?.ancestorTeams)).toEqual(["company", "shop"]);

  // The desk is answered first, then the shop and the company above it, matching the calls checked
  // at the end.
  for (const request of [0, 1, 2]) {
    await team(request).answer();
  }
  await waitFor(() => expect(idsOf(page()?.directAddCandidates)).toEqual(["membership-jonas"]));
  // Refreshing the members area asks for the desk again, but not for the two teams above it.
  await settle(() => page()?.refreshMembersArea());
  await team(3).answer();
  expect(service.get.mock.calls.flat()).toEqual(["desk", "shop", "company", "desk"]);
});

it("leaves for the hub when the team turns out deleted", async () => {
  const service = serveTeams();
  // The first error leaves the page in place with a retry button. The second reports the deletion,
  // which makes the page leave.
  service.get.mockRejectedValueOnce({ code: "INTERNAL_ERROR" }).mockRejectedValue({ code: "TEAM_DELETED" });
  service.open("/home/teams/docks");
  await screen.findByText("Couldn't load team");
  press("Try again");
  await waitFor(() => expect(location.hash).toBe("#/home/teams"));
});
