/*
 * Checks the rules of the work tool schemas that are easiest to break: size limits, trimmed ids,
 * repeated options, defaults and strict keys. The table tests start from a valid mapping, replace
 * some of its top-level fields and compare the short error texts from `told` with the expected
 * ones.
 */
import { expect, it } from "vitest";
import { asanaImportOptionsSchema, createAsanaBindingRequestSchema } from "./asana";
import { notionMappingSchema } from "./notion";
import { trelloCompleteRequestSchema, trelloMappingSchema, updateTrelloBindingRequestSchema } from "./trello";

interface Failure {
  error?: { issues: { path: PropertyKey[]; message: string }[] } | undefined;
}
/**
 * Gives an empty list on success. Only the first part of the path is kept, so an error at a key
 * inside `lists` reads "lists: ...", and an error on the whole object starts with ": ".
 */
const told = ({ error }: Failure) =>
  error?.issues.map((issue) => `${String(issue.path[0] ?? "")}: ${issue.message}`) ?? [];

/**
 * Builds distinct keys, so the record's size equals `count`: `entries(2, "Ops")` gives id0 and
 * id1, both "Ops".
 */
const entries = <Value>(count: number, value: Value) =>
  Object.fromEntries(Array.from({ length: count }, (_, at) => [`id${at}`, value]));
const priority = { urgent: [], high: [], medium: [], low: [] };
const board = { lists: { a: "todo" }, priority: null, category: null, dueDate: true, dueCompleteDone: true };

// The sizes sit on both sides of each limit: 100 lists pass and 101 fail, 50 labels pass and 51
// fail.
it.each([
  [{ lists: entries(100, "done"), category: entries(50, "Ops") }, []],
  [{ priority: { ...priority, urgent: ["x"] }, category: { x: "Ops" } }, []],
  [{ lists: {} }, ["lists: Map at least one list"]],
  [{ lists: entries(101, "done") }, ["lists: Too many lists"]],
  [{ lists: { "a.b": "done" } }, ["lists: Invalid Trello id"]],
  [{ category: entries(51, "Ops") }, ["category: Too many labels"]],
  [{ priority: { ...priority, high: ["x"], low: [" x "] } }, ["priority: A label cannot map to two priorities"]],
])("checks how a board is mapped: %o", (change, expected) => {
  expect(told(trelloMappingSchema.safeParse({ ...board, ...change }))).toEqual(expected);
});

it("removes blanks around the ids in a board's mapping", () => {
  expect(trelloMappingSchema.parse({ ...board, lists: { " a ": "done" } }).lists).toEqual({ a: "done" });
});

const database = { title: { property: "Name" }, done: null, dueDate: null, priority: null, category: null };
const status = { kind: "status", property: "Status", todo: ["Open"], inprogress: [], done: ["Done"] };
const level = { kind: "select", property: "Level", ...priority };

// The checkbox row repeats "Done" in its lists and still passes, because that kind ignores them.
it.each([
  [{ done: status, priority: { ...level, low: ["Done"] } }, []],
  [{ done: { ...status, kind: "checkbox", todo: ["Done"] } }, []],
  [{ done: { ...status, todo: ["Open", " done "] } }, ["done: An option cannot map to two statuses"]],
  [{ priority: { ...level, low: ["a", "A"] } }, ["priority: An option cannot map to two priorities"]],
])("checks how a database is mapped: %o", (change, expected) => {
  expect(told(notionMappingSchema.safeParse({ ...database, ...change }))).toEqual(expected);
});

it("fills in defaults for a new synced board, but not when one is changed", () => {
  const mapping = { sections: { a: "todo" }, priority: null, category: null, dueDate: true, completedDone: true };
  const created = { workspaceGid: "1", projectGid: "2", mapping };
  expect(createAsanaBindingRequestSchema.parse({ ...created, projectGid: " 2 " })).toEqual({
    ...created,
    direction: "import_only",
    conflictPolicy: "newest_wins",
  });
  // Null counts as a change, since it clears the project; only an object without any field is
  // refused.
  expect(updateTrelloBindingRequestSchema.parse({ projectId: null })).toEqual({ projectId: null });
  expect(told(updateTrelloBindingRequestSchema.safeParse({}))).toEqual([": Nothing to update"]);
  expect(updateTrelloBindingRequestSchema.safeParse({ projectId: null, name: "A" }).success).toBe(false);
  expect(asanaImportOptionsSchema.parse(undefined)).toEqual({ includeCompleted: false });
});

it("accepts a work tool's token only without blanks, and only over the web", () => {
  // The token has exactly the minimum of 16 characters. The blank added below makes it 17, still
  // within the length limits, so only the pattern can fail.
  const request = { state: "s", token: "t".repeat(16), redirectUri: "https://api.example.org/integrations" };
  expect(told(trelloCompleteRequestSchema.safeParse(request))).toEqual([]);
  expect(told(trelloCompleteRequestSchema.safeParse({ ...request, token: ` ${request.token}` }))).toEqual([
    "token: Invalid Trello token",
  ]);
  expect(told(trelloCompleteRequestSchema.safeParse({ ...request, redirectUri: "tarnivex://integrations" }))).toEqual([
    "redirectUri: redirectUri must be an HTTPS API-origin callback, not a custom scheme",
  ]);
});
