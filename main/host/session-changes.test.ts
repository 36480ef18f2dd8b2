import { createEmptyAccountRegistry } from "@shared/account/profile";
import { expect, it } from "vitest";
import { createUser } from "../auth/testing";
import { dedupeInflight } from "../services/shared-reads";
import { onSessionChanged } from "./session-changes";

it("lets nobody receive what was read for the user before", async () => {
  const become = (number: number) =>
    onSessionChanged({ user: createUser(number), accessTokenReady: true, ...createEmptyAccountRegistry() }, "sync");
  let answerFirst = (_tasks: string) => {};
  const read = (answer: Promise<string>) => dedupeInflight("tasks:list:{}", () => answer);

  become(1);
  const first = read(new Promise((resolve) => (answerFirst = resolve)));
  become(1);
  const joined = read(Promise.resolve("other tasks"));
  become(2);
  const second = read(Promise.resolve("second's tasks"));
  answerFirst("first's tasks");
  expect(await Promise.all([first, joined, second])).toEqual(["first's tasks", "first's tasks", "second's tasks"]);
});
