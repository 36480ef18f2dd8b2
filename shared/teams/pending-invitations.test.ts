import { expect, it } from "vitest";
import { inviteRoleLabel, pendingInviteCanRevealCode, pendingInviteRowTitle } from "./pending-invitations";

const email = "ada@example.com";

it.each([
  [{ email, inviteCode: "A7K2MP9X" }, true, email, false],
  [{ email: null, inviteCode: "A7K2MP9X" }, true, "A7K2-MP9X", true],
  [{ email: null, inviteCode: "A7K2MP9X" }, false, "••••-••••", true],
  [{ email: null }, true, "Invite code", false],
])("shows the invitation %o, revealed: %s, as %s", (invite, revealed, title, canReveal) => {
  expect(pendingInviteRowTitle(invite, { revealed })).toBe(title);
  expect(pendingInviteCanRevealCode(invite)).toBe(canReveal);
});

it("shows an invitation's custom roles, or its role if there are none", () => {
  const roles = [
    { id: "a", name: "Leads" },
    { id: "b", name: "Design" },
  ];
  expect(inviteRoleLabel({ role: "member", customRoleIds: ["b", "x", "a"] }, roles)).toBe("Design, Leads");
  expect(inviteRoleLabel({ role: "member", customRoleIds: ["x"] }, roles)).toBe("member");
});
