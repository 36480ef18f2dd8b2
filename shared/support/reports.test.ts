import { expect, it } from "vitest";
import { buildContentReportRequest, createContentReportRequestSchema, truncateContentPreview } from "./reports";

const draft = { subjectType: "team_message", subjectId: "11111111-1111-1111-1111-111111111111" } as const;

it.each([
  ["other", "   ", ["Details are required when reason is other"]],
  ["other", undefined, ["Details are required when reason is other"]],
  ["other", "x", undefined],
  ["spam", undefined, undefined],
] as const)("reason %s with details %j", (reason, details, expected) => {
  const { error } = createContentReportRequestSchema.safeParse(buildContentReportRequest(draft, reason, details));
  expect(error?.issues.map(({ message }) => message)).toEqual(expected);
});

it("previews a long message without half a character at its end", () => {
  const preview = truncateContentPreview(`${"a".repeat(279)}🙂`);
  expect(preview).toBe("a".repeat(279));
});
