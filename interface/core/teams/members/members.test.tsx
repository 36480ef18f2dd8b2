// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { clearClientDataCaches } from "../../../data/client-caches";
import { installBridge } from "../../../testing/bridge";
import { press } from "../../../testing/steps";
import { aMember, aTeam } from "../../../testing/teams";
import { formatRelativeExpiry } from "./display";
import { TeamMemberPopover } from "./member-popover";
import { useMentionCard } from "./mention-card";
import { formatMemberRoleSummary, memberRoleLabels } from "./role-labels";
import { filterUserSearchResults, loadInviteTeammateRoster, mergeUserSearchResults } from "./roster";

afterEach(() => {
  cleanup();
  clearClientDataCaches();
});

it.each([
  [0, "Expired"],
  [2, "Expires tomorrow"],
  [36, "Expires in 2 days"],
])("an invitation with %i hours left reads %s", (hours, text) =>
  expect(formatRelativeExpiry(new Date(hours * 3_600_000).toISOString(), 0)).toBe(text),
);

it("names a member's custom roles, or counts them while their names aren't loaded", () => {
  const roles = ["a", "b"].map((id) => ({ id, name: id.toUpperCase() }));
  expect(formatMemberRoleSummary(memberRoleLabels("admin", ["b", "gone", "a"], roles))).toBe("Admin, B +1");
  expect(formatMemberRoleSummary(memberRoleLabels("admin", ["b", "a"]))).toBe("Admin, +2");
});

it("suggests the people of the other teams once each, and asks again for another account", async () => {
  const people: Record<string, string[]> = { own: ["maja", "priya"], a: ["maja", "jonas"], b: ["jonas", "aiko"] };
  const list = vi.fn(async () => ({ teams: ["own", "a", "broken", "b"].map((id) => aTeam(id)) }));
  const listMembers = async (teamId: string) => {
    const names = people[teamId];
    return names ? { members: names.map((name) => aMember(name)) } : Promise.reject({ code: "FORBIDDEN" });
  };
  installBridge({ teams: { list, listMembers } });
  const roster = async (teamId: string) => (await loadInviteTeammateRoster(teamId)).map(({ username }) => username);
  expect(await roster("own")).toEqual(["jonas", "aiko"]);
  expect(await roster("b")).toEqual(["maja", "priya"]);
  expect(list).toHaveBeenCalledOnce();
  clearClientDataCaches();
  await roster("own");
  expect(list).toHaveBeenCalledTimes(2);
});

it("leaves out somebody who is invited already, once the service has told their address", () => {
  const known = { id: "1", username: "jonas", displayName: "Jonas", email: "", avatarUrl: null };
  const users = mergeUserSearchResults([[known], [{ ...known, displayName: null, email: "Jonas@example.com" }]]);
  expect(filterUserSearchResults(users, " EXAMPLE")).toEqual([{ ...known, email: "Jonas@example.com" }]);
  expect(filterUserSearchResults(users, "j")).toEqual([]);
  expect(filterUserSearchResults(users, "jo", { excludedEmails: new Set(["jonas@example.com"]) })).toEqual([]);
});

function Mentions() {
  const { userId, onMentionClick, popover } = useMentionCard();
  return (
    <>
      {["priya", "jonas"].map((id) => (
        <button
          key={id}
          type="button"
          data-mention-id={id}
          onClick={(event) => onMentionClick(id, event.currentTarget)}
        >
          {id}
        </button>
      ))}
      <TeamMemberPopover {...popover} displayName={userId ?? ""} canMentionInChannel />
    </>
  );
}

it("moves the card from one mention to the next, and closes it when the text scrolls", () => {
  render(<Mentions />);
  press("priya");
  fireEvent.mouseDown(screen.getByRole("button", { name: "jonas" }));
  fireEvent.scroll(screen.getByRole("dialog", { name: "priya profile" }));
  screen.getByRole("dialog", { name: "priya profile" });
  press("jonas");
  screen.getByRole("dialog", { name: "jonas profile" });
  fireEvent.scroll(document.body);
  expect(screen.queryByRole("dialog")).toBeNull();
});
