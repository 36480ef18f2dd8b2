import type { Domain, Operation } from "@shared/api/operation";
import { TARNIVEX_IPC_ERROR_KEY } from "@shared/ipc/envelope";
import { afterAll, beforeAll, describe, expect, it } from "vitest";
import { openSession } from "../../local-service/accounts";
import { ARGUMENTS, FIELDS, type Ground, PLACES, REFUSALS, REPEATED } from "../../local-service/fixtures";
import { findPerson, MAJA } from "../../local-service/seeds/people";
import { type RunningService, startService } from "../../local-service/server";
import { callOperation } from "../api/client";
import { countPlaces } from "../api/path";
import { registerDomains } from "./domains";
import { catchHandlers, sampleOf } from "./testing";

const isDomain = (value: unknown): value is Domain =>
  typeof value === "object" && value !== null && "operations" in value;

/** Without "auth": the session's own tests cover it. */
const TABLES = Object.values(import.meta.glob<object>("../../shared/api/*.ts", { eager: true }))
  .flatMap((module) => Object.values(module))
  .filter(isDomain)
  .filter(({ name }) => name !== "auth");

const invoke = catchHandlers();
let token = "";
const config = { baseUrl: "", getAccessToken: () => token };
let running: RunningService;

registerDomains(config);

interface Call {
  domain: string;
  name: string;
  operation: Operation;
}

const shapeOf = (route: string) => route.replace(/:\w+/g, ":");
const CALLS: Call[] = TABLES.flatMap(({ name: domain, operations }) =>
  Object.entries(operations).map(([name, operation]) => ({ domain, name, operation })),
);

/** Finds a record's id in an answer: in the newest entry of the matching list, or in the answer itself. */
function readId(answer: unknown, collection: string, place: string): unknown {
  const name = collection.replace(/^.*\//, "").replace(/-(\w)/g, (_hyphen, letter: string) => letter.toUpperCase());
  const idOf = (record: unknown) => Object(record)[place] ?? Object(record).id;
  const lists = Object.entries(Object(answer)).filter((entry): entry is [string, unknown[]] => Array.isArray(entry[1]));
  const list = lists.find(([field]) => field === name) ?? (idOf(answer) ? undefined : lists[0]);
  return list ? idOf(list[1].at(-1)) : idOf(answer);
}

/** Creates a record in a collection such as "/tasks/:taskId/comments", or takes an existing one. */
async function newId(collection: string, values: unknown[] = [], place = ""): Promise<unknown> {
  for (const method of ["POST", "GET"]) {
    const call = CALLS.find(({ operation }) => shapeOf(operation.route) === shapeOf(`${method} ${collection}`));
    const id = call && readId(await send(call, values), collection, place);
    if (id) {
      return id;
    }
  }
  throw new Error(`Nothing makes or lists one of ${collection}`);
}

async function argumentsOf({ domain, name, operation }: Call, given: unknown[]): Promise<unknown[]> {
  const ground: Ground = { service: running.service, newId };
  const known = (of: typeof FIELDS) => (name: string) => (of[`${domain}.${name}`] ?? of[name])?.(ground);
  const { route, body, query, field } = operation;
  const schema = body ?? query;
  const fixture = (await ARGUMENTS[`${domain}:${name}`]?.(ground)) ?? [];
  const fields = field ? [field].flat() : [];
  const places = countPlaces(route);
  const values = [...given];
  const missing = places + (fields.length || Number(Boolean(schema))) - fixture.length;

  for (const { 1: place = "", index } of [...route.matchAll(/:(\w+)/g)].slice(values.length, missing)) {
    const collection = route.slice(route.indexOf("/"), index - 1);
    values.push((await known(PLACES)(place)) ?? (await newId(collection, values, place)));
  }
  if (schema && missing > places) {
    const record = await sampleOf(schema, known(FIELDS));
    values.push(...(field ? fields.map((name) => Object(record)[name]) : [record]));
  }
  return [...values.slice(0, missing), ...fixture];
}

const send = async (call: Call, given: unknown[] = []) => sendWith(call, await argumentsOf(call, given));

async function sendWith(call: Call, args: unknown[]): Promise<unknown> {
  const channel = `${call.domain}:${call.name}`;
  return invoke.has(channel) ? invoke(channel, ...args) : callOperation(config, call.operation, args);
}

async function outcomeOf(call: Call, args: unknown[]) {
  const answer = await sendWith(call, args).catch((failure: unknown) => ({ [TARNIVEX_IPC_ERROR_KEY]: failure }));
  const text = JSON.stringify(answer) ?? "";
  const code: unknown = Object(answer)[TARNIVEX_IPC_ERROR_KEY]?.code;
  return { code, text, ids: new Set(text.match(/[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}/g)) };
}

describe.each(TABLES)("$name", ({ name: domain }) => {
  beforeAll(async () => {
    running = await startService();
    config.baseUrl = running.apiBaseUrl;
    token = openSession(running.service, findPerson(running.service, MAJA).id).accessToken;
  });
  afterAll(() => running.stop());

  // Removals come last, beginning with the innermost records.
  const removes = ({ operation: { route } }: Call) => (route.startsWith("DELETE") ? 100 - route.split("/").length : 0);
  const calls = CALLS.filter((call) => call.domain === domain).sort((one, other) => removes(one) - removes(other));
  it.each(calls)("$name", async (call) => {
    const { operation } = call;
    const name = `${domain}:${call.name}`;
    const args = await argumentsOf(call, []);
    const first = await outcomeOf(call, args);
    expect(first.code, first.text).toBe(REFUSALS[name]);

    const isSafeToRepeat = operation.route.startsWith("GET") || operation.once || name in REPEATED || first.code;
    if (!isSafeToRepeat) {
      const second = await outcomeOf(call, args);
      expect(second.code, "needs `gone` or `once` in its table").toBeUndefined();
      expect(
        [...second.ids].filter((id) => !first.ids.has(id)),
        "makes a second one, so it needs `once`",
      ).toEqual([]);
    }
  });
});
