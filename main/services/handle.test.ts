import { getUserErrorMessage } from "@shared/errors/user-messages";
import { TARNIVEX_IPC_ERROR_KEY } from "@shared/ipc/envelope";
import { ipcMain } from "electron";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { z } from "zod";
import { ApiClientError } from "../api/api-client-error";
import { answerRequestsOf } from "./channels";
import { parseIpcPayload } from "./failure";
import { handleAuthIpc, ipcHandle, registerAccountSuspendedHandler } from "./handle";

const DEFAULT = "Something went wrong. Please try again.";
const enveloped = (payload: object) => ({ [TARNIVEX_IPC_ERROR_KEY]: payload });
const failing = (failure: unknown) =>
  handleAuthIpc(() => {
    throw failure;
  });

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, "error").mockImplementation(() => {});
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

it.each([
  [
    new ApiClientError("Request timed out", "DATABASE_UNAVAILABLE", 0),
    "DATABASE_UNAVAILABLE",
    /temporarily unavailable/,
  ],
  [new ApiClientError("Network request failed", "NETWORK_ERROR", 0), "NETWORK_ERROR", /Check your internet connection/],
  [new ApiClientError("No row", "TASK_NOT_FOUND", 404), "TASK_NOT_FOUND", getUserErrorMessage("TASK_NOT_FOUND")],
  [new ApiClientError("Shop is closed", "NEW_CODE", 409), "NEW_CODE", "Shop is closed"],
  [new Error("OAuth sign-in was cancelled."), "INTERNAL_ERROR", "OAuth sign-in was cancelled."],
  [new Error(" "), "INTERNAL_ERROR", DEFAULT],
  [z.object({ url: z.string() }).safeParse({}).error, "INTERNAL_ERROR", DEFAULT],
  [
    Object.assign(new Error("EACCES: denied, open '/a'"), { code: "EACCES", syscall: "open" }),
    "INTERNAL_ERROR",
    DEFAULT,
  ],
  ["thrown text", "INTERNAL_ERROR", DEFAULT],
])("answers a failed request with its code and message: %s", async (failure, code, message) => {
  const expected = { code, message: typeof message === "string" ? message : expect.stringMatching(message) };
  expect(await failing(failure)).toMatchObject(enveloped(expected));
});

it("names the wrong fields of a request that is refused", async () => {
  const schema = z.object({ email: z.email(), people: z.array(z.string()) });
  const answer = await handleAuthIpc(() => parseIpcPayload(schema, { email: "x", people: [1] }));
  expect(answer).toMatchObject(
    enveloped({ code: "VALIDATION_ERROR", details: { email: [expect.any(String)], "people.0": [expect.any(String)] } }),
  );
});

it("tells the session when the service answers that the account is suspended", async () => {
  const hook = vi.fn();
  registerAccountSuspendedHandler(hook);
  const failure = new ApiClientError("", "ACCOUNT_SUSPENDED", 403, { reason: "spam" });
  await failing(failure);
  expect(hook).toHaveBeenCalledExactlyOnceWith(failure);
});

it("refuses requests while the service has asked to wait, and says how long", async () => {
  await failing(new ApiClientError("", "RATE_LIMITED", 429, { retryAfterSeconds: 30 }));
  await failing(new ApiClientError("", "RATE_LIMITED", 429, { retryAfterSeconds: 5 }));
  vi.advanceTimersByTime(10_000);
  const work = vi.fn();
  expect(await handleAuthIpc(work)).toMatchObject(
    enveloped({ code: "RATE_LIMITED", details: { retryAfterSeconds: 20 } }),
  );
  expect(work).not.toHaveBeenCalled();
  vi.advanceTimersByTime(20_000);
  await handleAuthIpc(work);
  expect(work).toHaveBeenCalledOnce();
});

it("answers only requests from the interface's own page", async () => {
  const handle = vi.spyOn(ipcMain, "handle");
  ipcHandle("auth:getSession", () => "the session");
  const askAs = (sender: object) => Reflect.apply(handle.mock.lastCall?.[1] ?? Object, undefined, [{ sender }]);
  const page = {};
  answerRequestsOf(page);
  expect(await askAs(page)).toBe("the session");
  await expect(askAs({})).rejects.toThrow("Only the interface");
});
