import { expect, it } from "vitest";
import { adminTeamSubtreeTeamSchema, createTeamRequestSchema, teamSchema, updateTeamRequestSchema } from "./teams";

const ID = "11111111-1111-1111-1111-111111111111";
const now = "2026-03-12T08:00:00Z";

const stored = {
  id: ID,
  lifeContext: "business",
  parentTeamId: null,
  name: "Studio",
  slug: "studio",
  description: null,
  privacy: "private",
  avatarUrl: null,
  memberCount: 3,
  callerRole: "member",
  category: null,
  joinPolicy: "open",
  createdAt: now,
  updatedAt: now,
};

it("reads a team of an older service", () => {
  const team = teamSchema.parse({ ...stored, callerRole: "moderator", kind: null, headUserId: null });
  expect(team).toMatchObject({ callerRole: "manager", kind: "team", departmentPreset: null, headUserId: null });
});

it.each([{ workspaceKind: null }, { joinPolicy: undefined }, { category: undefined }])(
  "refuses a team with %o",
  (part) => {
    expect(teamSchema.safeParse({ ...stored, ...part }).success).toBe(false);
  },
);

it("refuses a company's team with an unknown role or kind", () => {
  const listed = { ...stored, adminOverride: true };
  expect(adminTeamSubtreeTeamSchema.parse(listed)).toMatchObject({ kind: "team", adminOverride: true });
  expect(adminTeamSubtreeTeamSchema.parse(listed)).not.toHaveProperty("joinPolicy");
  expect(adminTeamSubtreeTeamSchema.safeParse({ ...listed, callerRole: "moderator" }).success).toBe(false);
  expect(adminTeamSubtreeTeamSchema.safeParse({ ...listed, kind: null }).success).toBe(false);
});

it("makes a new team private by default, but not an existing one", () => {
  expect(createTeamRequestSchema.parse({ name: "A", lifeContext: "business" }).privacy).toBe("private");
  expect(updateTeamRequestSchema.parse({ name: "A" })).toEqual({ name: "A" });
  expect(createTeamRequestSchema.safeParse({ name: "A", lifeContext: "business", slug: "a--b" }).success).toBe(false);
});
