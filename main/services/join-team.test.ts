import { teamsApi } from "@shared/api/teams";
import { afterEach, beforeEach, expect, it } from "vitest";
import { findTeamNamed, MAJA, TOMAS } from "../../local-service/seeds/people";
import { type RunningService, startService } from "../../local-service/server";
import { signedInAs } from "../../local-service/testing";
import { createApiClient } from "../api/client";
import { joinTeam } from "./join-team";

let running: RunningService;

beforeEach(async () => {
  running = await startService();
});
afterEach(() => running.stop());

it("joins an open team at once, and says that a request was sent to a team that decides first", async () => {
  const maja = signedInAs(running, MAJA);
  const request = { lifeContext: "business", message: "Hello" };
  const [open, asking] = ["City bike forum", "Old Harbour traders"].map(
    (name) => findTeamNamed(running.service, name).id,
  );
  expect(await joinTeam(maja, open, request)).toMatchObject({ id: open, callerRole: "member" });
  await expect(joinTeam(maja, asking, request)).rejects.toMatchObject({ code: "TEAM_JOIN_REQUEST_EXISTS" });

  const { requests } = await createApiClient(teamsApi, signedInAs(running, TOMAS)).listJoinRequests(asking ?? "");
  expect(requests).toMatchObject([{ username: "maja", message: "Hello" }]);
});
