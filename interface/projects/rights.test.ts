import type { Project } from "@shared/productivity/projects";
import type { TeamRole } from "@shared/teams/roles";
import { expect, it } from "vitest";
import { aProject } from "../testing/projects";
import { projectCapabilities } from "./rights";

it.each<[TeamRole | null, Partial<Project>, string]>([
  ["member", { visibility: "public", memberAccess: "view" }, "readOnly"],
  ["member", { visibility: "public", memberAccess: "edit" }, "canEdit"],
  ["guest", { visibility: "public", memberAccess: "edit" }, "canEdit"],
  ["member", { visibility: "restricted", sharedWithUserIds: ["me"] }, "readOnly"],
  ["member", { visibility: "restricted", editorUserIds: ["me"] }, "canEdit"],
  ["member", {}, "readOnly"],
  ["manager", { visibility: "private" }, "canEdit canSetHealth canPostUpdate"],
  ["admin", { status: "archived" }, "canEdit canSetHealth readOnly"],
  [null, { userId: "me", teamId: null }, "canEdit canSetHealth"],
  ["admin", { teamId: null, visibility: "public", memberAccess: "edit" }, "readOnly"],
])("a %s on %j: %s", (teamRole, fields, expected) => {
  const caps = projectCapabilities({
    project: aProject("Docks", { teamId: "team", ...fields }),
    userId: "me",
    teamRole,
  });
  const flags = (["canEdit", "canSetHealth", "canPostUpdate", "readOnly"] as const).filter((flag) => caps[flag]);
  expect(flags.join(" ")).toBe(expected);
});
