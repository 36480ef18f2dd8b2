import { expect, it } from "vitest";
import { projectHref, projectListHref } from "./routes";

it.each([
  [projectListHref(), "/home/projects"],
  [projectListHref("t1"), "/home/teams/t1?tab=work&section=projects"],
  [projectHref({ id: "p1", teamId: null }, "overview"), "/home/projects/p1"],
  [projectHref({ id: "p1" }, "board"), "/home/projects/p1?view=board"],
  [projectHref({ id: "p1", teamId: "t1" }), "/home/teams/t1?tab=work&section=projects&project=p1"],
  [projectHref({ id: "p1", teamId: "t1" }, "tasks"), "/home/teams/t1?tab=work&section=projects&project=p1&view=tasks"],
])("builds the address of the page %s", (href, expected) => expect(href).toBe(expected));
