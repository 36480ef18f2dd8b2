import { cloudConnectionsApi } from "@shared/api/cloud-connections";
import { discordApi } from "@shared/api/discord";
import { figmaApi } from "@shared/api/figma";
import { githubIntegrationApi } from "@shared/api/github-integration";
import { slackApi } from "@shared/api/slack";
import { afterAll, beforeAll, expect, it } from "vitest";
import { createApiClient } from "../../main/api/client";
import { AIKO, findTeamNamed, MAJA, SPRING_LAUNCH, TOMAS } from "../seeds/people";
import { type RunningService, startService } from "../server";
import { signedInAs } from "../testing";

let running: RunningService;
let teamId: string;

beforeAll(async () => {
  running = await startService();
  teamId = findTeamNamed(running.service, SPRING_LAUNCH).id;
});
afterAll(() => running.stop());

it.each([TOMAS, AIKO])(
  "doesn't let %s manage a team's integrations, because they are neither owner nor admin",
  async (email) => {
    const config = signedInAs(running, email);
    const discord = createApiClient(discordApi, config);
    const [destination] = (await discord.list(teamId)).destinations;
    const outcomes = await Promise.allSettled([
      createApiClient(slackApi, config).disconnect(teamId),
      createApiClient(githubIntegrationApi, config).disconnect(teamId),
      createApiClient(figmaApi, config).teamAddSource(teamId, { url: "https://www.figma.com/files/team/1" }),
      createApiClient(cloudConnectionsApi, config).updateSettings(teamId, { accountMode: "shared" }),
      discord.update(teamId, destination?.id ?? "", { enabled: false }),
    ]);
    expect(outcomes).toMatchObject(outcomes.map(() => ({ reason: { code: "FORBIDDEN" } })));
  },
);

it("removes the connected Slack channels together with their workspace", async () => {
  const slack = createApiClient(slackApi, signedInAs(running, MAJA));
  await slack.disconnect(teamId);
  expect(await slack.getStatus(teamId)).toMatchObject({ connection: null, destinations: [] });
});
