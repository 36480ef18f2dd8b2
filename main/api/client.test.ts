import { asanaApi } from "@shared/api/asana";
import { githubIntegrationApi } from "@shared/api/github-integration";
import { habitsApi } from "@shared/api/habits";
import { integrationsApi } from "@shared/api/integrations";
import { notesApi } from "@shared/api/notes";
import { notificationsApi } from "@shared/api/notifications";
import { projectsApi } from "@shared/api/projects";
import { searchApi } from "@shared/api/search";
import { templatesApi } from "@shared/api/templates";
import { trelloApi } from "@shared/api/trello";
import { zapierApi } from "@shared/api/zapier";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { createApiClient } from "./client";

const config = { baseUrl: "http://service", isOnline: () => true };
const sent = vi.fn<(url: string, request: { method: string; body?: string }) => Promise<Response>>();

beforeEach(() => {
  vi.stubGlobal("fetch", sent.mockReset().mockResolvedValue(new Response(null, { status: 204 })));
});
afterEach(() => vi.unstubAllGlobals());

const asana = createApiClient(asanaApi, config);
const github = createApiClient(githubIntegrationApi, config);
const habits = createApiClient(habitsApi, config);
const integrations = createApiClient(integrationsApi, config);
const notes = createApiClient(notesApi, config);
const notifications = createApiClient(notificationsApi, config);
const projects = createApiClient(projectsApi, config);
const search = createApiClient(searchApi, config);
const templates = createApiClient(templatesApi, config);
const trello = createApiClient(trelloApi, config);
const zapier = createApiClient(zapierApi, config);

const [timeMin, timeMax] = ["2026-03-01T00:00:00Z", "2026-03-08T00:00:00Z"];

it.each<[request: string, call: () => Promise<unknown>, body?: object]>([
  ["GET /notifications", () => notifications.list({ unreadOnly: false })],
  ["GET /notifications?unreadOnly=true", () => notifications.list({ unreadOnly: true })],
  ["GET /habits/summary?from=2026-03-01&to=2026-03-07", () => habits.summary("2026-03-01", "2026-03-07")],
  ["DELETE /projects/p?cascade=delete", () => projects.delete("p", { cascade: "delete" })],
  [
    "GET /search?q=brake+pads&limit=25&types=task&types=note",
    () => search.globalSearch({ q: "brake pads", types: "task, note" }),
  ],
  [
    "POST /notes",
    () => notes.create({ lifeContext: "personal", title: "Prices" }),
    { lifeContext: "personal", title: "Prices", bodyHtml: "<p></p>", pinned: false, position: 0 },
  ],
  ["POST /templates/t/apply", () => templates.apply("t"), {}],
  [
    "PATCH /templates/t",
    () => templates.update("t", { payload: { routineTitle: "Start", projectTitle: "Launch", timeOfDay: "morning" } }),
    { payload: { routineTitle: "Start", timeOfDay: "07:00", steps: [] } },
  ],
  ["PATCH /templates/t", () => templates.update("t", { title: "Launch" }), { title: "Launch" }],
  ["GET /integrations/trello/conflicts", () => trello.listConflicts(null)],
  ["GET /integrations/trello/conflicts", () => trello.listConflicts("")],
  ["GET /teams/a%2Fb/integrations/trello/conflicts?bindingId=c", () => trello.listConflicts("a/b", "c")],
  [
    "POST /integrations/asana/bindings/b/import/preview",
    () => asana.previewImport(null, "b"),
    { includeCompleted: false },
  ],
  ["GET /teams/t/integrations/github/repos", () => github.listRepos("t", { q: "  " })],
  [
    "GET /integrations/calendar-connections/c/events?calendarId=own&timeMin=2026-03-01T00%3A00%3A00Z&timeMax=2026-03-08T00%3A00%3A00Z",
    () => integrations.listConnectionCalendarEvents("c", { timeMax, timeMin, calendarId: "own" }),
  ],
])("sends the request %s for a call of the service's client", async (request, call, body) => {
  await call();
  const [url, { method, body: text }] = sent.mock.lastCall ?? ["", { method: "" }];
  expect(`${method} ${url.replace(config.baseUrl, "")}`).toBe(request);
  expect(text && JSON.parse(text)).toEqual(body);
});

it.each<[what: string, call: () => Promise<unknown>]>([
  ["an empty search", () => search.globalSearch({ q: "" })],
  ["a dismissal of nothing", () => notifications.dismissBulk({})],
  ["a note without a title", () => notes.create({ lifeContext: "personal", title: "" })],
  [
    "a calendar's week from end to start",
    () => integrations.listConnectionCalendarEvents("c", { timeMin: timeMax, timeMax: timeMin, calendarId: "own" }),
  ],
  ["a binding's change of nothing", () => trello.updateBinding(null, "b", {})],
])("doesn't ask the service for %s", async (_what, call) => {
  await expect(call()).rejects.toThrow();
  expect(sent).not.toHaveBeenCalled();
});

it("counts a removal as done if the record was gone already, but not if it is refused for another reason", async () => {
  const refuse = (code: string) =>
    sent.mockResolvedValue(new Response(JSON.stringify({ code, message: "No" }), { status: 404 }));
  refuse("HOOK_NOT_FOUND");
  expect(await zapier.deleteSubscription("t", "s")).toBeUndefined();
  refuse("TEAM_NOT_FOUND");
  await expect(zapier.deleteSubscription("t", "s")).rejects.toMatchObject({ code: "TEAM_NOT_FOUND" });
});
