import { expect, it } from "vitest";
import { buildProjectAccessPatch } from "./access";

it("shares with nobody twice, and lets only those edit who are shared with", () => {
  const people = { sharedWithUserIds: ["a", "b", "a"], editorUserIds: ["b", "c", "b"] };
  expect(buildProjectAccessPatch({ visibility: "restricted", memberAccess: "edit", ...people })).toEqual({
    visibility: "restricted",
    memberAccess: "view",
    sharedWithUserIds: ["a", "b"],
    editorUserIds: ["b"],
  });
});
