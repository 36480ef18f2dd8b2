import { expect, it } from "vitest";
import { createTeamSprintRequestSchema } from "./sprints";

it("refuses a sprint that ends when it starts", () => {
  const sprint = createTeamSprintRequestSchema.safeParse({
    startsAt: "2026-03-12T08:00:00Z",
    endsAt: "2026-03-12T08:00:00.000Z",
  });
  expect(sprint.error?.issues).toMatchObject([{ path: ["endsAt"], message: "Sprint end must be after start" }]);
});
