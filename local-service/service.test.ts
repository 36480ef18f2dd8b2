import { mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { request } from "node:http";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { apiErrorSchema, authTokensSchema } from "@shared/account/sign-in";
import { TASK_CATEGORY_PROD_ID } from "@shared/productivity/task-categories";
import { taskDependencySchema } from "@shared/productivity/task-dependencies";
import {
  type Task,
  taskCategoryListResponseSchema,
  taskCategorySchema,
  taskListResponseSchema,
  taskSchema,
} from "@shared/productivity/tasks";
import { notificationListResponseSchema } from "@shared/teams/notifications";
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import type { z } from "zod";
import { accounts } from "./accounts";
import { connectControls, failures } from "./controls";
import { notify } from "./domains/notifications";
import { teams } from "./domains/team-records";
import { findPerson, JONAS, MAJA, PRIYA } from "./seeds/people";
import { type RunningService, startService } from "./server";

let running: RunningService;

beforeEach(async () => {
  running = await startService({ seed: "empty" });
});
afterEach(() => running.stop());

async function send(request: string, body?: object, token?: string) {
  const [method, path] = request.split(" ");
  const response = await fetch(running.apiBaseUrl + path, {
    method,
    headers: { "Content-Type": "application/json", ...(token && { Authorization: `Bearer ${token}` }) },
    body: body && JSON.stringify(body),
  });
  return { status: response.status, body: await response.json() };
}

async function signIn(email: string) {
  const password = accounts.all(running.service).find(({ record }) => record.email === email)?.record.toldPassword;
  return authTokensSchema.parse((await send("POST /auth/login", { email, password })).body);
}

/** Requests in one user's name; a refusal reads as its status and code. */
async function as(email: string) {
  const { accessToken } = await signIn(email);
  return {
    accessToken,
    async ask<Schema extends z.ZodType>(schema: Schema, request: string, body?: object): Promise<z.output<Schema>> {
      return schema.parse((await send(request, body, accessToken)).body);
    },
    async refused(request: string, body?: object): Promise<string> {
      const { status, body: answer } = await send(request, body, accessToken);
      return `${status} ${apiErrorSchema.parse(answer).code}`;
    },
  };
}

const personal = (title: string) => ({ title, lifeContext: "personal" });
const titles = (tasks: readonly Task[]) => tasks.map(({ title }) => title);

describe("sign-in", () => {
  it("lets nobody in with a wrong password or without a token", async () => {
    expect(await send("POST /auth/login", { email: MAJA, password: "guess" })).toMatchObject({
      status: 401,
      body: { code: "INVALID_CREDENTIALS" },
    });
    expect(await send("GET /auth/me")).toMatchObject({ status: 401, body: { code: "UNAUTHORIZED" } });
  });

  it("accepts each refresh token once, and none after signing out", async () => {
    const { refreshToken } = await signIn(MAJA);
    const next = authTokensSchema.parse((await send("POST /auth/refresh", { refreshToken })).body);
    expect(await send("POST /auth/refresh", { refreshToken })).toMatchObject({ status: 401 });

    const me = await send("GET /auth/me", undefined, next.accessToken);
    expect(me.body).toMatchObject({ email: MAJA });
    expect(me.body).not.toHaveProperty("passwordHash");

    await send("POST /auth/logout", { refreshToken: next.refreshToken });
    expect(await send("GET /auth/me", undefined, next.accessToken)).toMatchObject({ status: 401 });
    expect(await send("POST /auth/refresh", { refreshToken: next.refreshToken })).toMatchObject({ status: 401 });
  });

  it("refuses to register the same e-mail address twice", async () => {
    const ines = { email: "ines@example.com", password: "long enough", username: "ines" };
    const { accessToken } = authTokensSchema.parse((await send("POST /auth/register", ines)).body);
    expect(await send("GET /auth/me", undefined, accessToken)).toMatchObject({ body: { username: "ines" } });
    expect(await send("POST /auth/register", ines)).toMatchObject({ body: { code: "EMAIL_ALREADY_EXISTS" } });
    const other = { ...ines, email: "other@example.com", username: "INES" };
    expect(await send("POST /auth/register", other)).toMatchObject({ body: { code: "USERNAME_ALREADY_EXISTS" } });
  });
});

describe("tasks", () => {
  it("are their owner's alone", async () => {
    const [maja, priya] = await Promise.all([as(MAJA), as(PRIYA)]);
    const { id } = await maja.ask(taskSchema, "POST /tasks", personal("Dentist"));
    for (const request of [`GET /tasks/${id}`, `PATCH /tasks/${id}`, `DELETE /tasks/${id}`]) {
      expect(await priya.refused(request, request.startsWith("GET") ? undefined : {})).toBe("404 TASK_NOT_FOUND");
    }
    expect((await priya.ask(taskListResponseSchema, "GET /tasks?lifeContext=personal")).tasks).toEqual([]);
  });

  it("refuses a change beyond a task's limits, in a team too", async () => {
    const maja = await as(MAJA);
    const tags = (count: number, length = 2) => Array.from({ length: count }, (_, at) => `${at}`.padEnd(length, "x"));
    for (const path of ["/tasks", `/teams/${teams.all(running.service)[0]?.record.id}/tasks`]) {
      const { id } = await maja.ask(taskSchema, `POST ${path}`, { title: "Signs", lifeContext: "business" });
      await maja.ask(taskSchema, `PATCH ${path}/${id}`, { tags: tags(20, 32), estimateHours: 9999 });
      for (const change of [{ tags: tags(21) }, { tags: tags(1, 33) }, { estimateHours: 10_000 }]) {
        expect(await maja.refused(`PATCH ${path}/${id}`, change)).toBe("400 VALIDATION_ERROR");
      }
    }
  });

  it("of a team are seen and changed as they are shared", async () => {
    const [maja, priya, jonas] = await Promise.all([as(MAJA), as(PRIYA), as(JONAS)]);
    const { id: priyaId } = accounts.all(running.service).find(({ record }) => record.email === PRIYA)?.record ?? {};
    const path = `/teams/${teams.all(running.service)[0]?.record.id}/tasks`;
    const shared = { visibility: "restricted", sharedWithUserIds: [priyaId] };
    const { id } = await maja.ask(taskSchema, `POST ${path}`, { title: "Signs", ...shared });
    const category = { name: "Launch", color: "#2563eb", lifeContext: "business" };
    const { id: categoryId } = await maja.ask(taskCategorySchema, "POST /task-categories", category);
    await maja.ask(taskSchema, `POST ${path}`, { title: "Mine", categoryId });

    const seenBy = async (user: typeof maja) =>
      titles((await user.ask(taskListResponseSchema, `GET ${path}?lifeContext=business`)).tasks);
    expect(await Promise.all([maja, priya, jonas].map(seenBy))).toEqual([["Signs", "Mine"], ["Signs"], []]);

    expect(await priya.refused(`PATCH ${path}/${id}`, { title: "No" })).toBe("403 FORBIDDEN");
    await maja.ask(taskSchema, `PATCH ${path}/${id}`, { editorUserIds: [priyaId] });
    expect((await priya.ask(taskSchema, `PATCH ${path}/${id}`, { title: "Yes" })).title).toBe("Yes");
    expect(await priya.refused(`PATCH ${path}/${id}`, { visibility: "public" })).toBe("403 TASK_VISIBILITY_FORBIDDEN");

    const stranger = await send("POST /auth/register", {
      email: "s@example.com",
      password: "12345678",
      username: "sss",
    });
    const { accessToken } = authTokensSchema.parse(stranger.body);
    expect((await send(`GET ${path}?lifeContext=business`, undefined, accessToken)).status).toBe(404);
  });

  it("that the whole team sees are an admin's to delete, and leave its list when archived", async () => {
    const [maja, jonas] = await Promise.all([as(MAJA), as(JONAS)]);
    const path = `/teams/${teams.all(running.service)[0]?.record.id}/tasks`;
    const { id } = await jonas.ask(taskSchema, `POST ${path}`, { title: "Signs", visibility: "public" });
    expect(await jonas.refused(`DELETE ${path}/${id}`)).toBe("403 FORBIDDEN");
    await jonas.ask(taskSchema, `PATCH ${path}/${id}`, { archivedAt: new Date().toISOString() });
    expect((await maja.ask(taskListResponseSchema, `GET ${path}?lifeContext=business`)).tasks).toEqual([]);
    expect((await send(`DELETE ${path}/${id}`, undefined, maja.accessToken)).status).toBe(200);
  });

  it("begin at the top, and take a built-in category's id for the user's own", async () => {
    const maja = await as(MAJA);
    await connectControls(running.apiBaseUrl).addTasks({ email: MAJA, count: 3 });
    const task = await maja.ask(taskSchema, "POST /tasks", { ...personal("Plan"), categoryId: TASK_CATEGORY_PROD_ID });
    const { categories } = await maja.ask(taskCategoryListResponseSchema, "GET /task-categories?lifeContext=personal");
    expect(categories.map(({ name }) => name)).toEqual(["Project Mgmt", "Productivity", "Personal Growth"]);
    expect(task).toMatchObject({ position: 0, categoryId: categories[1]?.id, category: { name: "Productivity" } });
    expect((await maja.ask(taskListResponseSchema, "GET /tasks?lifeContext=personal")).tasks).toHaveLength(4);
  });

  it("come in pages that a deletion in between doesn't upset", async () => {
    const maja = await as(MAJA);
    for (const title of ["a", "b", "c", "d", "e"]) {
      await maja.ask(taskSchema, "POST /tasks", personal(title));
    }
    const seen: string[] = [];
    let cursor: string | undefined;
    do {
      const query = `lifeContext=personal&limit=2${cursor ? `&cursor=${cursor}` : ""}`;
      const page = await maja.ask(taskListResponseSchema, `GET /tasks?${query}`);
      seen.push(...titles(page.tasks));
      cursor = page.nextCursor;
      await send(`DELETE /tasks/${cursor}`, undefined, maja.accessToken);
    } while (cursor);
    expect(seen).toEqual(["a", "b", "c", "d", "e"]);
  });

  it("refuse an edit of what has changed meanwhile", async () => {
    const maja = await as(MAJA);
    const { id } = await maja.ask(taskSchema, "POST /tasks", personal("Old"));
    await maja.ask(taskSchema, `PATCH /tasks/${id}`, { title: "New", expected: { title: "Old" } });
    const late = { title: "Late", expected: { title: "Old" } };
    expect(await maja.refused(`PATCH /tasks/${id}`, late)).toBe("409 TASK_EDIT_CONFLICT");
    const done = await maja.ask(taskSchema, `PATCH /tasks/${id}`, { status: "done" });
    expect(done).toMatchObject({ title: "New", completedByUserId: done.userId });
  });

  it("can't wait for each other in a circle", async () => {
    const maja = await as(MAJA);
    const make = async (title: string) => (await maja.ask(taskSchema, "POST /tasks", personal(title))).id;
    const [a, b, c] = [await make("a"), await make("b"), await make("c")];
    await maja.ask(taskDependencySchema, `POST /tasks/${b}/dependencies`, { predecessorId: a });
    await maja.ask(taskDependencySchema, `POST /tasks/${c}/dependencies`, { predecessorId: b });
    expect(await maja.refused(`POST /tasks/${a}/dependencies`, { predecessorId: c })).toBe("409 DEPENDENCY_CYCLE");
    expect(await maja.refused(`POST /tasks/${a}/dependencies`, { predecessorId: a })).toBe("400 SELF_DEPENDENCY");
  });

  it("follow their category's name and keep it from being deleted", async () => {
    const maja = await as(MAJA);
    const category = { name: "Home", color: "#d97706", lifeContext: "personal" };
    const { id: categoryId } = await maja.ask(taskCategorySchema, "POST /task-categories", category);
    const { id } = await maja.ask(taskSchema, "POST /tasks", { ...personal("Paint"), categoryId });
    await maja.ask(taskCategorySchema, `PATCH /task-categories/${categoryId}`, { name: "House" });
    expect((await maja.ask(taskSchema, `GET /tasks/${id}`)).category?.name).toBe("House");
    expect(await maja.refused(`DELETE /task-categories/${categoryId}`)).toBe("409 CATEGORY_IN_USE");
  });
});

it("tells the writer's other clients of a change, and nobody else", async () => {
  const [maja, priya] = await Promise.all([as(MAJA), as(PRIYA)]);
  const listen = async ({ accessToken }: typeof maja) => {
    const headers = { Authorization: `Bearer ${accessToken}` };
    const { body } = await fetch(`${running.apiBaseUrl}/sync/stream`, { headers });
    const reader = body?.pipeThrough(new TextDecoderStream()).getReader();
    await reader?.read();
    return async () => (await reader?.read())?.value;
  };
  const [hersNext, othersNext] = await Promise.all([listen(maja), listen(priya)]);
  await maja.ask(taskSchema, "POST /tasks", personal("Dentist"));
  expect(await hersNext()).toMatch(
    /^data: \{"occurredAt":"[^"]+Z","type":"tasks.changed","lifeContext":"personal"\}\n\n$/,
  );
  await connectControls(running.apiBaseUrl).sendEvent({ email: PRIYA, event: { type: "habits.changed" } });
  expect(await othersNext()).toContain("habits.changed");
});

it("finds everything again after a restart, sessions and records without a newer field too", async () => {
  const folder = mkdtempSync(join(tmpdir(), "local-service-"));
  const file = join(folder, "data.json");
  const restart = async () => {
    running.stop();
    running = await startService({ file });
  };
  await restart();
  const maja = await as(MAJA);
  const { id } = await maja.ask(taskSchema, "POST /tasks", personal("Last word"));
  const before = await maja.ask(taskListResponseSchema, "GET /tasks?lifeContext=personal");
  running.stop();
  writeFileSync(file, readFileSync(file, "utf8").replaceAll('"estimateHours":null,', ""));
  await restart();
  expect(await maja.ask(taskSchema, `GET /tasks/${id}`)).toMatchObject({ title: "Last word", estimateHours: null });
  expect(await maja.ask(taskListResponseSchema, "GET /tasks?lifeContext=personal")).toEqual(before);
  rmSync(folder, { recursive: true });
});

it("keeps running after a request with an invalid address", async () => {
  const status = await new Promise((resolve, reject) => {
    const odd = request({ port: running.port, path: "//" }, ({ statusCode }) => resolve(statusCode));
    odd.on("error", reject).end();
  });
  expect(status).toBe(404);
});

describe("controls", () => {
  it("make the next matching request fail, and only that", async () => {
    const controls = connectControls(running.apiBaseUrl);
    const maja = await as(MAJA);
    const { id } = await maja.ask(taskSchema, "POST /tasks", personal("Dentist"));
    await controls.interfere({ request: "GET /tasks/:taskId", failure: failures.rateLimited(7) });
    await controls.interfere({ request: "DELETE /tasks/:taskId", cut: true });
    await maja.ask(taskListResponseSchema, "GET /tasks?lifeContext=personal");
    expect(await send(`GET /tasks/${id}`, undefined, maja.accessToken)).toMatchObject({
      status: 429,
      body: { code: "RATE_LIMITED", details: { retryAfterSeconds: 7 } },
    });
    await expect(maja.refused(`DELETE /tasks/${id}`)).rejects.toThrow("fetch failed");
    await maja.ask(taskSchema, `GET /tasks/${id}`);
    const seen = (await controls.requests()).slice(-4).map(({ method, status }) => `${method} ${status}`);
    expect(seen).toEqual(["GET 200", "GET 429", "DELETE 0", "GET 200"]);
  });

  it("expire access tokens, which a refresh replaces, and revoke refresh tokens", async () => {
    const controls = connectControls(running.apiBaseUrl);
    const { accessToken, refreshToken } = await signIn(MAJA);
    await controls.expireAccessTokens({ email: MAJA });
    expect(await send("GET /auth/me", undefined, accessToken)).toMatchObject({ body: { code: "TOKEN_EXPIRED" } });
    const next = authTokensSchema.parse((await send("POST /auth/refresh", { refreshToken })).body);
    expect((await send("GET /auth/me", undefined, next.accessToken)).status).toBe(200);
    await controls.revokeRefreshTokens();
    expect((await send("POST /auth/refresh", { refreshToken: next.refreshToken })).status).toBe(401);
  });

  it("change and add records as another client would", async () => {
    const controls = connectControls(running.apiBaseUrl);
    const maja = await as(MAJA);
    const { id } = await maja.ask(taskSchema, "POST /tasks", personal("Dentist"));
    await controls.change({ collection: "tasks", id, changes: { title: "Doctor" } });
    expect((await maja.ask(taskSchema, `GET /tasks/${id}`)).title).toBe("Doctor");
  });

  it("add many numbered records in the order of their times, with one event", async () => {
    const maja = await as(MAJA);
    const sent = vi.spyOn(running.service.streams, "send");
    const record = { ...personal("Errand {n}"), status: "todo", priority: "low", tags: ["day {n}"] };
    const { ids } = await connectControls(running.apiBaseUrl).addMany({
      collection: "tasks",
      email: MAJA,
      count: 3,
      record,
    });
    const { tasks } = await maja.ask(taskListResponseSchema, "GET /tasks?lifeContext=personal");
    expect(tasks).toMatchObject([1, 2, 3].map((n) => ({ id: ids[n - 1], title: `Errand ${n}`, tags: [`day ${n}`] })));
    const times = tasks.map(({ createdAt }) => createdAt);
    expect([...new Set(times)].sort()).toEqual(times);
    expect(sent).toHaveBeenCalledTimes(1);
  });
});

describe("notify", () => {
  const inbox = async (email: string) => {
    const { notifications } = await (await as(email)).ask(notificationListResponseSchema, "GET /notifications");
    return notifications.map(({ title }) => title);
  };

  it("notifies each recipient once, and nobody about what they did themselves", async () => {
    const idOf = (email: string) => findPerson(running.service, email).id;
    const parties = { to: [MAJA, PRIYA, PRIYA].map(idOf), by: idOf(MAJA) };
    notify(running.service, parties, { type: "system", title: "Hello", body: "" });
    expect([await inbox(MAJA), await inbox(PRIYA)]).toEqual([[], ["Hello"]]);
  });

  it("sorts notifications by their own time, not by when they were sent", async () => {
    const controls = connectControls(running.apiBaseUrl);
    await controls.notify({ email: MAJA, count: 2, notification: { type: "system", title: "New {n}" } });
    const createdAt = "2020-01-01T09:00:00.000Z";
    await controls.notify({ email: MAJA, count: 2, notification: { type: "system", title: "Old {n}", createdAt } });
    expect(await inbox(MAJA)).toEqual(["New 2", "New 1", "Old 2", "Old 1"]);
  });
});
