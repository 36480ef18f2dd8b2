// @vitest-environment jsdom
import type { GithubLink } from "@shared/productivity/task-links";
import { expect, it } from "vitest";
import { makeGithubLink } from "../../testing/task-links";
import { type GithubTone, summarizeGithubLinks } from "./display";

it.each<[string, Partial<GithubLink>[], GithubTone]>([
  ["what is open leads", [{ state: "merged" }, { state: "open" }], "ok"],
  ["else the first", [{ state: "merged" }, { state: "closed" }], "violet"],
  ["failing checks outweigh any state", [{}, { state: "draft", checks: "failure" }], "danger"],
  ["a stale link has no say", [{ stale: true, checks: "failure" }, { state: "merged" }], "violet"],
  ["nothing is live", [{ stale: true }, { stale: true }], "muted"],
])("sums up a task's links: %s", (_, links, tone) => {
  expect(summarizeGithubLinks(links.map(makeGithubLink))).toEqual({ count: 2, tone, label: "2 linked GitHub items" });
});
