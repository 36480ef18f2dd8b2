import { expect, it } from "vitest";
import {
  areSharedUserIdsEqual,
  buildTeamSharingPayload,
  readTeamSharingState,
  validateTeamSharingState,
} from "./state";

it("knows who sees a team's thing, and when that has changed", () => {
  const sharing = { sharedWithUserIds: ["a", "b"], memberAccess: "edit", editorUserIds: ["b"] } as const;
  const some = { ...sharing, sharedWithUserIds: ["a", "b"], editorUserIds: ["b"] };
  expect(readTeamSharingState({ ...some, visibility: "restricted" }).visibility).toBe("private");
  expect(readTeamSharingState({ ...some, teamId: "t" })).toEqual({
    visibility: "public",
    sharedWithUserIds: [],
    memberAccess: "edit",
    editorUserIds: [],
  });
  expect(buildTeamSharingPayload({ ...some, visibility: "restricted" })).toMatchObject({
    memberAccess: "view",
    editorUserIds: ["b"],
  });
  expect(validateTeamSharingState({ visibility: "restricted" })).toBe("Pick at least one teammate to share with.");
  expect(validateTeamSharingState({ ...some, visibility: "restricted", editorUserIds: ["c"] })).toMatch(/^Editors/);
  expect([areSharedUserIdsEqual(["a", "b"], ["b", "a"]), areSharedUserIdsEqual(["a", "a"], ["a", "b"])]).toEqual([
    true,
    false,
  ]);
});
