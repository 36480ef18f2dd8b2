/*
 * Tests the company features end to end: each test calls the API through clients signed in as
 * seeded people, and a few read or change the records directly. All of them share one service,
 * started once, and what a test changes stays for those after it. Their order therefore matters:
 * the Legal department made in the policy test is looked up again in the test on company admins.
 */
import { analyticsApi } from "@shared/api/analytics";
import { approvalsApi } from "@shared/api/approvals";
import { automationsApi } from "@shared/api/automations";
import { integrationsApi } from "@shared/api/integrations";
import type { Domain } from "@shared/api/operation";
import { orgApi } from "@shared/api/org";
import { searchApi } from "@shared/api/search";
import { supportApi } from "@shared/api/support";
import { teamFilesApi } from "@shared/api/team-files";
import { teamNotesApi } from "@shared/api/team-notes";
import { teamsApi } from "@shared/api/teams";
import { templatesApi } from "@shared/api/templates";
import { afterAll, beforeAll, expect, it } from "vitest";
import { createApiClient } from "../../main/api/client";
import {
  AIKO,
  findPerson,
  findTeamNamed,
  HARBOUR_CYCLES,
  JONAS,
  MAJA,
  PRIYA,
  SPRING_LAUNCH,
  TOMAS,
} from "../seeds/people";
import { findTaskNamed } from "../seeds/tasks";
import { type RunningService, startService } from "../server";
import { signedInAs } from "../testing";
import { notifications } from "./notifications";
import { tasks } from "./task-records";

/**
 * Assigned in beforeAll, so the helpers below read it when they are called, not when the module
 * loads.
 */
let running: RunningService;

beforeAll(async () => {
  running = await startService();
});
afterAll(() => running.stop());

const idOf = (email: string) => findPerson(running.service, email).id;
const teamId = (name: string) => findTeamNamed(running.service, name).id;
/**
 * Matches on the error code alone, so a change to the wording of a message breaks no test.
 */
const refusal = (code: string) => expect.objectContaining({ code });

function as<Api extends Domain>(email: string, api: Api) {
  return createApiClient(api, signedInAs(running, email));
}

it("asks one approver after the other, and again from the first when they change", async () => {
  const company = teamId(HARBOUR_CYCLES);
  const [maja, priya, jonas] = [as(MAJA, approvalsApi), as(PRIYA, approvalsApi), as(JONAS, approvalsApi)];
  const request = {
    subjectKind: "task",
    subjectId: findTaskNamed(running.service, "Oil chains at Town Hall").id,
    title: "New compressor",
  } as const;
  const chain = [idOf(MAJA), idOf(PRIYA)];
  const { id } = await jonas.createRequest(company, { ...request, approverUserIds: chain });
  // Looks for this one request by id, because other requests may be waiting for the same person.
  const waitsFor = async (client: typeof maja) =>
    (await client.listRequests(company, { involvement: "waiting_on_me" })).items.some((item) => item.id === id);

  // Priya is second in the chain, so a decision is refused while the request still waits for Maja.
  await expect(priya.decideRequest(company, id, { decision: "approved" })).rejects.toEqual(refusal("FORBIDDEN"));
  await maja.decideRequest(company, id, { decision: "approved" });
  expect([await waitsFor(maja), await waitsFor(priya)]).toEqual([false, true]);

  // Being an approver gives no right to edit the request: even an empty change is refused.
  await expect(priya.updateRequest(company, id, {})).rejects.toEqual(refusal("ORG_PERMISSION_DENIED"));
  // toReversed copies the array, so chain itself keeps its order. Priya is now first, and the
  // approval that Maja had given is expected to be gone.
  const restarted = await jonas.updateRequest(company, id, { approverUserIds: chain.toReversed() });
  expect(restarted).toMatchObject({ status: "pending", currentApproverIndex: 0, decisions: [] });
  // One rejection ends the request. Maja is next in the new chain but is not asked, which is why
  // there is a single decision.
  expect(await priya.decideRequest(company, id, { decision: "rejected", comment: "Too loud" })).toMatchObject({
    status: "rejected",
    decisions: [{ userId: idOf(PRIYA), comment: "Too loud" }],
  });
  await expect(jonas.cancelRequest(company, id)).rejects.toEqual(refusal("APPROVAL_ALREADY_DECIDED"));
});

it("shows an approval's subject as it is now, allows only one open request for it, and notifies the people concerned", async () => {
  const { service } = running;
  const company = teamId(HARBOUR_CYCLES);
  const [maja, priya, jonas] = [as(MAJA, approvalsApi), as(PRIYA, approvalsApi), as(JONAS, approvalsApi)];
  const subjectId = findTaskNamed(service, "Test the locks at Town Hall").id;
  const request = { subjectKind: "task" as const, subjectId, title: "Locks", approverUserIds: [MAJA, PRIYA].map(idOf) };
  // The same request succeeds for Jonas below, so the refusal comes from what Priya may see. It
  // says that the task is missing and so does not reveal that it exists.
  await expect(priya.createRequest(company, request)).rejects.toEqual(refusal("TASK_NOT_FOUND"));
  const { id } = await jonas.createRequest(company, request);
  await expect(jonas.createRequest(company, request)).rejects.toEqual(refusal("APPROVAL_DUPLICATE"));

  // Changes the stored task behind the request. The subject must then show the new title, which
  // proves that it is read from the task and not copied when the request is made.
  tasks.changeById(service, subjectId, { title: "Change the locks" });
  const { subject } = await maja.decideRequest(company, id, { decision: "approved" });
  expect(subject).toMatchObject({ title: "Change the locks", meta: "Docks", teamId: teamId("Docks"), deleted: false });
  // Removes the task while Priya's decision is still open. The approval must go through all the
  // same, with its subject marked as deleted.
  for (const row of tasks.all(service).filter(({ record }) => record.id === subjectId)) {
    tasks.remove(service, row);
  }
  expect((await priya.decideRequest(company, id, { decision: "approved" })).subject.deleted).toBe(true);

  // Filtered by approval because the service also holds notifications from other tests. The order
  // shows when each is sent: Maja at the start, Priya once Maja has approved, and Jonas after the
  // last decision, not after every step.
  const told = notifications.all(service).filter(({ record }) => record.metadata.approvalId === id);
  expect(told.map(({ owner, record }) => [owner, record.type])).toEqual([
    [idOf(MAJA), "approval_requested"],
    [idOf(PRIYA), "approval_requested"],
    [idOf(JONAS), "approval_decided"],
  ]);
});

it("lets the policy decide who makes departments and who publishes", async () => {
  const company = teamId(HARBOUR_CYCLES);
  const draft = { name: "Legal", kind: "department", parentTeamId: company, lifeContext: "business" } as const;
  const template = await as(TOMAS, templatesApi).create({
    kind: "task",
    title: "Contract",
    lifeContext: "business",
    payload: { taskTitle: "Sign", priority: "medium" },
  });
  // Functions rather than promises, so that the same two attempts can be made before and after the
  // policy changes.
  const found = () => as(TOMAS, teamsApi).create(draft);
  const publish = () => as(TOMAS, templatesApi).publishToCompany(template.id, { rootTeamId: company });
  await expect(found()).rejects.toEqual(refusal("INSUFFICIENT_ROLE"));
  await expect(publish()).rejects.toEqual(refusal("ORG_PERMISSION_DENIED"));

  const maja = as(MAJA, orgApi);
  await maja.updatePolicy(company, { whoCanCreateDepartments: "everyone", whoCanPublishStandardTemplates: "everyone" });
  await Promise.all([found(), publish()]);
  // The policy opened up departments alone. A team with otherwise the same draft is still refused.
  await expect(as(TOMAS, teamsApi).create({ ...draft, kind: "team" })).rejects.toEqual(refusal("INSUFFICIENT_ROLE"));
  // A limit of 1 takes the newest entry, which must be the department even though the template was
  // published alongside it.
  const { items } = await maja.listActivity(company, { limit: 1 });
  expect(items).toMatchObject([{ kind: "department_created", summary: "Tomás Rivera created the department Legal" }]);
});

it("lets a company admin act in every team, but no longer once they have left the company", async () => {
  // The ids are looked up before anything is renamed or deleted. Marketing becomes Brand further
  // down, and its id still works then.
  const [company, marketing, legal] = [teamId(HARBOUR_CYCLES), teamId("Marketing"), teamId("Legal")];
  const [org, maja, tomas] = [as(MAJA, orgApi), as(MAJA, teamsApi), as(TOMAS, teamsApi)];
  // Maja cannot give up the admin role here, not even for herself.
  await expect(org.updateMembership(company, idOf(MAJA), { orgRole: "org_member" })).rejects.toEqual(
    refusal("ORG_PERMISSION_DENIED"),
  );
  await expect(tomas.listInvitations(company)).rejects.toEqual(refusal("INSUFFICIENT_ROLE"));
  // The steps up show where each right begins: a manager can list invitations but not delete a
  // team, and an admin can do both.
  await org.updateMembership(company, idOf(TOMAS), { orgRole: "org_manager" });
  await tomas.listInvitations(company);
  await expect(tomas.delete(teamId("Operations"))).rejects.toEqual(refusal("INSUFFICIENT_ROLE"));

  await org.updateMembership(company, idOf(TOMAS), { orgRole: "org_admin" });
  expect(await tomas.update(marketing, { name: "Brand" })).toMatchObject({ name: "Brand" });
  await tomas.delete(teamId("Operations"));
  // After Operations is deleted, Fleet must sit directly under the company while Night shift keeps
  // Fleet as its parent. The tree below a deleted team is not flattened.
  expect(await maja.get(teamId("Fleet"))).toMatchObject({ parentTeamId: company });
  expect(await maja.get(teamId("Night shift"))).toMatchObject({ parentTeamId: teamId("Fleet") });

  await maja.removeMember(company, idOf(TOMAS));
  // Tomás created Legal in the test before this one. toMatchObject also compares the length of an
  // array, so this proves that leaving the company removed him there too and that Maja is the one
  // member left, as owner.
  expect((await maja.listMembers(legal)).members).toMatchObject([{ userId: idOf(MAJA), role: "owner" }]);
  await maja.addMember(company, { userId: idOf(TOMAS) });
  // Tomás was an admin before leaving. Coming back as an ordinary member shows that the old role
  // is not restored.
  expect(await as(TOMAS, orgApi).getResolvedPermissions(company)).toMatchObject({ orgRole: "org_member" });
  expect((await org.listActivity(company, { limit: 1 })).items).toMatchObject([{ kind: "member_joined" }]);
});

it("gives a company role the rights that its admins add", async () => {
  const company = teamId(HARBOUR_CYCLES);
  const [maja, jonas] = [as(MAJA, orgApi), as(JONAS, orgApi)];
  const policy = { newProjectsRequireStandardTemplate: true };
  await expect(jonas.updatePolicy(company, policy)).rejects.toEqual(refusal("ORG_PERMISSION_DENIED"));
  // The right goes to the role and not to Jonas by name, so it reaches him through his membership.
  await maja.updatePermissionOverrides(company, "org_member", { permissions: { manageWorkspace: true } });
  expect(await jonas.updatePolicy(company, policy)).toMatchObject(policy);
  // For someone outside the company the refusal is that the team does not exist, not that a
  // permission is missing.
  await expect(as(AIKO, orgApi).getPolicy(company)).rejects.toEqual(refusal("TEAM_NOT_FOUND"));
});

it("keeps a ticket's opening message, and takes nothing more once it is closed", async () => {
  const maja = as(MAJA, supportApi);
  const body = "The export stops at half.";
  const { id, initialMessageId } = await maja.createTicket({ category: "bugs", subject: "Export", body });
  const reply = await maja.replyToTicket(id, { body: "It works again today." });
  await expect(maja.deleteMessage(id, initialMessageId)).rejects.toEqual(
    refusal("SUPPORT_TICKET_MESSAGE_NOT_DELETABLE"),
  );
  await maja.deleteMessage(id, reply.id);
  // With the reply deleted, the preview must fall back to the opening message.
  expect(await maja.closeTicket(id)).toMatchObject({ status: "closed", lastMessagePreview: body });
  await expect(maja.replyToTicket(id, { body: "One more thing" })).rejects.toEqual(refusal("SUPPORT_TICKET_CLOSED"));
  expect((await maja.listMyTickets({ limit: 1 })).tickets).toEqual([expect.objectContaining({ id })]);
  // Another user's ticket is reported as missing.
  await expect(as(PRIYA, supportApi).getTicket(id)).rejects.toEqual(refusal("SUPPORT_TICKET_NOT_FOUND"));
});

it("lets only the author and admins change a team's notes and files", async () => {
  const team = teamId(SPRING_LAUNCH);
  const note = await as(PRIYA, teamNotesApi).create(team, { title: "Helmets", visibility: "public" });
  // The note is public, so the refusal concerns changing it and not reading it.
  await expect(as(JONAS, teamNotesApi).update(team, note.id, { title: "Hats" })).rejects.toEqual(refusal("FORBIDDEN"));
  const maja = as(MAJA, teamNotesApi);
  expect(await maja.update(team, note.id, { pinned: true })).toMatchObject({ title: "Helmets", pinned: true });
  // An admin may pin someone else's note but not change who can see it.
  await expect(maja.update(team, note.id, { visibility: "private" })).rejects.toEqual(
    refusal("TEAM_NOTE_VISIBILITY_FORBIDDEN"),
  );

  const jonas = as(JONAS, teamFilesApi);
  // The spaces and capitals are deliberate: the query must still match "opening-route.txt".
  const { files } = await jonas.list(team, { q: " ROUTE ", source: "library" });
  expect(files).toMatchObject([{ name: "opening-route.txt", canDelete: false }]);
  // The fallback satisfies the type checker, since an indexed element may be undefined. The line
  // above has already proved that there is a file.
  await expect(jonas.delete(team, files[0]?.id ?? "")).rejects.toEqual(refusal("TEAM_FILE_NOT_DELETABLE"));
  // There is nothing to compare here. The test fails if this deletion is refused.
  await as(PRIYA, teamFilesApi).delete(team, files[0]?.id ?? "");
});

it("lists a team's files with those of its tasks and messages, and to a guest only what they may read", async () => {
  const team = teamId(SPRING_LAUNCH);
  const namesFor = async (email: string, query = {}) => {
    const { files, nextCursor } = await as(email, teamFilesApi).list(team, query);
    return { names: files.map(({ name }) => name), sources: files.map(({ origin }) => origin.source), nextCursor };
  };
  const all = await namesFor(MAJA);
  // Comparing sets ignores order and repeats: each of the four sources must occur at least once,
  // and no other may.
  expect(new Set(all.sources)).toEqual(new Set(["library", "drive", "task", "message"]));
  const first = await namesFor(MAJA, { limit: 4 });
  const rest = await namesFor(MAJA, { cursor: first.nextCursor });
  // The second request sets no limit and so has to return everything after the first four. Joined,
  // the pages must equal the full list in the same order, which rules out gaps and repeats.
  expect([...first.names, ...rest.names]).toEqual(all.names);
  expect((await namesFor(AIKO)).names).toEqual(["cargo-parts-packing-list.pdf", "quay-kiosk-lease-signed.pdf"]);
});

it("shows outsiders nothing of a team in the search or by importing a calendar", async () => {
  const [maja, aiko] = [as(MAJA, searchApi), as(AIKO, searchApi)];
  const query = { q: "aprons", types: ["message" as const] };
  // Shows that the query does have a match, without which the empty result for Aiko would prove
  // nothing.
  expect((await maja.globalSearch(query)).results).toHaveLength(1);
  expect((await aiko.globalSearch(query)).results).toEqual([]);

  const calendars = as(MAJA, integrationsApi);
  const connection = (await calendars.listCalendarConnections()).connections[0]?.id ?? "";
  const request = { calendarId: "own", eventIds: ["event-0"], teamId: teamId("City bike forum") };
  await expect(calendars.importConnectionCalendarEvents(connection, request)).rejects.toEqual(
    refusal("TEAM_NOT_FOUND"),
  );
});

it("shows a guest of the company nothing of its approvals, rules and activity but what they are asked", async () => {
  const company = teamId(HARBOUR_CYCLES);
  const subjectId = findTaskNamed(running.service, "Oil chains at Old Harbour").id;
  // The invitation grants this single task, with no channels and no projects.
  const guestGrants = { channelIds: [], taskIds: [subjectId], projectIds: [] };
  const { inviteCode: code } = await as(MAJA, teamsApi).createInvitation(company, { role: "guest", guestGrants });
  await as(AIKO, teamsApi).acceptInvitation({ code: code ?? "" });

  const request = { subjectKind: "task" as const, subjectId, title: "Chain oil", approverUserIds: [idOf(AIKO)] };
  const asked = await as(JONAS, approvalsApi).createRequest(company, request);
  const [approvals, rules, org] = [as(AIKO, approvalsApi), as(AIKO, automationsApi), as(AIKO, orgApi)];
  // Earlier tests left other requests in the same company, so finding exactly this one shows that
  // the list is narrowed for a guest.
  expect((await approvals.listRequests(company, {})).items.map(({ id }) => id)).toEqual([asked.id]);
  expect((await rules.listRules(company, {})).items).toEqual([]);
  expect((await org.listActivity(company, {})).items).toEqual([]);
  // Jonas sees rules in the same company, so Aiko's empty list is not due to there being none.
  expect((await as(JONAS, automationsApi).listRules(company, {})).items).not.toEqual([]);
  // Takes Aiko out again, so that the tests that follow find the company's membership as it was.
  await as(MAJA, teamsApi).removeMember(company, idOf(AIKO));
});

it("skips no entry between two pages of a company's activity, even if several have the same time", async () => {
  const maja = as(MAJA, analyticsApi);
  // Gives the UTC date a number of days from now: the first ten characters of an ISO time are its
  // date. Ending the range at day(1) keeps today's entries well inside it.
  const day = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10);
  const range = { from: day(-30), to: day(1), lifeContext: "business", includeEvents: true } as const;
  // A set, so that an entry returned twice cannot make up for one that was skipped: pages a, a, b
  // give a size of 2 where the total is 3.
  const seen = new Set<string>();
  let cursor: string | undefined;
  let total = 0;
  do {
    // One entry per page puts a page break between every two entries, including those with the
    // same time.
    const page = await maja.getCompletions({ ...range, limit: 1, cursor });
    total = page.totalCompleted;
    for (const { id } of page.events) {
      seen.add(id);
    }
    // The last page has a null cursor, which becomes undefined and ends the loop.
    cursor = page.nextCursor ?? undefined;
  } while (cursor);
  expect(seen.size).toBe(total);
});
