import { expect, it } from "vitest";
import { createTeamNoteRequestSchema, updateTeamNoteRequestSchema } from "./notes";

const PICK = ["sharedWithUserIds", "Pick at least one teammate"];
const problems = (schema: typeof createTeamNoteRequestSchema | typeof updateTeamNoteRequestSchema, request: object) =>
  schema.safeParse(request).error?.issues.map((issue) => [...issue.path, issue.message]) ?? [];

it("fills in defaults for a new team note, but not when one is changed", () => {
  expect(createTeamNoteRequestSchema.parse({ title: "Plan" })).toEqual({
    title: "Plan",
    bodyHtml: "<p></p>",
    pinned: false,
    position: 0,
    visibility: "private",
    sharedWithUserIds: [],
  });
  expect(updateTeamNoteRequestSchema.parse({ title: "Plan" })).toEqual({ title: "Plan" });
});

it("reports a missing teammate along with the note's other errors", () => {
  const request = { title: "T".repeat(501), visibility: "restricted" };
  expect(problems(createTeamNoteRequestSchema, request)).toEqual([["title", expect.any(String)], PICK]);
  expect(problems(updateTeamNoteRequestSchema, { visibility: "restricted" })).toEqual([]);
  expect(problems(updateTeamNoteRequestSchema, { visibility: "restricted", sharedWithUserIds: [] })).toEqual([PICK]);
});
