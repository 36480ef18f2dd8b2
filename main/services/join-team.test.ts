import { teamsApi } from "@shared/api/teams";
import { afterEach, beforeEach, expect, it } from "vitest";
import { openSession } from "../../local-service/accounts";
import { findPerson, findTeamNamed, MAJA, TOMAS } from "../../local-service/seeds/people";
import { type RunningService, startService } from "../../local-service/server";
import { createApiClient } from "../api/client";
import { joinTeam } from "./join-team";

let running: RunningService;

beforeEach(async () => {
  running = await startService();
});
afterEach(() => running.stop());

function configOf(email: string) {
  const { accessToken } = openSession(running.service, findPerson(running.service, email).id);
  return { baseUrl: running.apiBaseUrl, getAccessToken: () => accessToken };
}

it("opens an open team at once and tells of a team that asks first as a filed request", async () => {
  const maja = configOf(MAJA);
  const request = { lifeContext: "business", message: "Hello" };
  const [open, asking] = ["City bike forum", "Old Harbour traders"].map(
    (name) => findTeamNamed(running.service, name).id,
  );
  expect(await joinTeam(maja, open, request)).toMatchObject({ id: open, callerRole: "member" });
  await expect(joinTeam(maja, asking, request)).rejects.toMatchObject({ code: "TEAM_JOIN_REQUEST_EXISTS" });

  const { requests } = await createApiClient(teamsApi, configOf(TOMAS)).listJoinRequests(asking ?? "");
  expect(requests).toMatchObject([{ username: "maja", message: "Hello" }]);
});
