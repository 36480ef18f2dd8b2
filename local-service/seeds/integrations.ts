/*
 * Stores connections in different states, so that working, failing and lapsed ones can all be
 * seen. Calendars and app grants belong to Maja alone, while drives, chat destinations and zaps
 * belong to her within the team. Common fields are built once and spread into each record, and
 * whatever differs is written after the spread. The repairs and launch databases are left to
 * `work-tools`.
 */
import type { ZapierEvent } from "@shared/integrations/zapier";
import { calendarAccounts } from "../domains/calendars";
import { discordDestinations, slackAccount, slackDestinations } from "../domains/chat-destinations";
import { drives } from "../domains/cloud-connections";
import { githubAccount } from "../domains/github-integration";
import { oauthGrants, requestConsent, ZAPIER, ZAPIER_SCOPES, zaps } from "../domains/outside-apps";
import { newId } from "../ids";
import { userRef } from "../outside/accounts";
import type { Service } from "../state";
import { pastDay } from "./days";
import { findPerson, findTeamNamed, MAJA, SPRING_LAUNCH } from "./people";
import { seedLaunchDatabases, seedRepairs } from "./work-tools";

/**
 * `failing` holds an error code, and its presence alone turns the zap and its delivery into failed
 * ones. `day` is the day of the latest attempt.
 */
const ZAPS: readonly { event: ZapierEvent; hint: string; failing?: string; day: number }[] = [
  { event: "task.completed", hint: "3f9a", day: 0 },
  { event: "member.joined", hint: "c21e", failing: "HOOK_TARGET_TIMEOUT", day: -4 },
];

/** Connects some tools for Maja. The others are left for trying out how to connect them. */
export function seedIntegrations(service: Service): void {
  const user = findPerson(service, MAJA);
  const team = findTeamNamed(service, SPRING_LAUNCH);
  // Both places have the same owner. The null team is what makes a record personal.
  const mine = { owner: user.id, team: null };
  const ours = { owner: user.id, team: team.id };
  const account = { accountEmail: user.email, health: "active", connectedAt: pastDay(-40, "10:15") };
  const maker = { createdBy: userRef(user), createdAt: pastDay(-30, "16:40") };

  calendarAccounts.insert(service, mine, {
    ...account,
    provider: "google_calendar",
    access: "readwrite",
    supportsMeetings: true,
    selectedCalendarIds: ["own", "family"],
  });
  const drive = { ...account, scope: "member", connectedBy: userRef(user) };
  drives.insert(service, ours, { ...drive, provider: "google_drive" });
  // The health stands after the spread, so it replaces the "active" that comes with `account`.
  drives.insert(service, ours, { ...drive, provider: "onedrive", health: "reauth_required" });

  githubAccount.complete({ service, user, team });
  slackAccount.complete({ service, user, team });
  // Describes a destination that works. A broken one must replace both the health and the time of
  // the last delivery, as "Test riders" does below.
  const destination = { ...maker, enabled: true, health: "active", lastDeliveredAt: pastDay(0, "08:05") };
  slackDestinations.insert(service, ours, {
    ...destination,
    name: "Opening weekend",
    channelId: "C02OPENING",
    channelName: "opening-weekend",
    events: ["task.assigned", "task.completed", "announcement.posted"],
  });
  discordDestinations.insert(service, ours, {
    ...destination,
    name: "Weekend helpers",
    channelName: "helpers",
    webhookHint: "x8Qd",
    events: ["announcement.posted"],
  });
  discordDestinations.insert(service, ours, {
    ...destination,
    name: "Test riders",
    channelName: "test-rides",
    webhookHint: "m2Lp",
    events: ["task.completed", "project.completed"],
    health: "invalid",
    lastErrorCode: "DISCORD_WEBHOOK_UNREACHABLE",
    lastDeliveredAt: pastDay(-9, "14:20"),
  });

  seedZapier(service, ours, maker);
  seedRepairs(service);
  seedLaunchDatabases(service);
}

function seedZapier(service: Service, place: { owner: string; team: string }, maker: object): void {
  const { name } = findTeamNamed(service, SPRING_LAUNCH);
  const grant = { client: ZAPIER, scopes: ZAPIER_SCOPES, status: "active", createdAt: pastDay(-30, "16:30") };
  const lastUsedAt = pastDay(0, "09:12");
  const teams = [{ id: place.team, name, active: true }];
  // The grant is stored without a team in its place, because it can cover several. The teams it
  // reaches are listed in the record instead.
  oauthGrants.insert(service, { ...place, team: null }, { ...grant, teams, lastUsedAt });
  // The second grant covers only a team marked as inactive, which goes with its "needs_attention"
  // status.
  const lapsed = [{ id: findTeamNamed(service, "Front desk").id, name: "Front desk", active: false }];
  oauthGrants.insert(
    service,
    { ...place, team: null },
    {
      ...grant,
      teams: lapsed,
      status: "needs_attention",
      createdAt: pastDay(-60, "11:00"),
      lastUsedAt: pastDay(-25, "15:30"),
    },
  );

  // The default turns a missing code into null, which is then stored as it is in `lastErrorCode`
  // and `errorCode`.
  for (const { event, hint, failing = null, day } of ZAPS) {
    const at = pastDay(day, "09:12");
    // A failed delivery has no HTTP status, since a timeout brings no answer. The "member.joined"
    // zap therefore shows three attempts at -4, while its last successful delivery stays at -11.
    const result = failing ? { status: "failed", httpStatus: null } : { status: "delivered", httpStatus: 200 };
    zaps.insert(service, place, {
      ...maker,
      event,
      filters: {},
      app: ZAPIER,
      target: { host: "hooks.zapier.com", hint },
      health: failing ? "failing" : "active",
      lastDeliveredAt: failing ? pastDay(-11, "12:00") : at,
      lastErrorCode: failing,
      deliveries: [
        { id: newId(), event, ...result, attempts: failing ? 3 : 1, durationMs: 240, errorCode: failing, at },
      ],
    });
  }

  requestConsent(service, 30 * 86_400);
}
