import { expect } from "vitest";
import { showTasks } from "../client";
import { titlesIn } from "../task-steps";
import { ACTIONS } from "./actions";
import { ALWAYS, type Fault, WRITES } from "./fault";
import { NORAS_TASK, type Workday } from "./workday";

/** Makes the client reload several things at the same time. */
async function provokeReads({ service, desk }: Workday): Promise<void> {
  for (const type of ["tasks.changed", "categories.changed", "teams.changed", "notifications.changed"] as const) {
    await service.sendEvent({ email: desk.user.email, event: { type } });
  }
}

/**
 * The faults about signing in. Two renewals must not follow each other: if a renewed token is refused within half a
 * minute, the session ends.
 */
export const SESSION_FAULTS: Fault[] = [
  {
    name: "the token runs out under parallel reads",
    async play(day) {
      const { service } = day;
      const before = (await service.requests()).length;
      await service.interfere({ request: "POST /auth/refresh", held: true });
      await service.expireAccessTokens();
      await provokeReads(day);
      await day.waitUntilHeld();
      await day.changeElsewhere();
      await day.work();
      await service.release();
      await day.waitUntilStored();
      expect(day.ledger.told).toEqual([]);
      expect((await service.requests()).slice(before).filter(({ path }) => path === "/auth/refresh")).toHaveLength(1);
    },
  },
  {
    name: "answers arrive after the account has changed",
    async play(day) {
      const { service, page } = day;
      for (const request of ["GET /tasks", ...WRITES]) {
        await service.interfere({ request, afterActing: true, held: true, times: ALWAYS });
      }
      await day.changeElsewhere();
      // The client doesn't reload the list during a write, so the reload has to be sent first.
      await day.waitUntilHeld();
      for (const name of ["task", "comment", "completion", "journal", "habit"] as const) {
        await day.do(name);
      }
      await day.waitUntilHeld(6);
      await service.letBe();
      await day.switchTo("nora", { isAsked: true });
      await ACTIONS.journal.show(day);
      await ACTIONS.habit.show(day);
      await showTasks(page, NORAS_TASK);
      await service.release();
      // This answer comes after all the released ones, so they have arrived too.
      await page.evaluate(() => window.tasks.list({ lifeContext: "personal" }));
      expect(await titlesIn(page)).toEqual([NORAS_TASK]);
      expect(day.ledger.told).toEqual([]);
      await day.switchTo("Maja");
      await day.lookRound();
    },
  },
  {
    name: "the session is revoked under parallel reads",
    async play(day) {
      const { service, page } = day;
      const { email, password } = day.desk.user;
      await service.interfere({ request: "POST /auth/refresh", held: true });
      await service.revokeRefreshTokens({ email });
      await service.expireAccessTokens();
      await provokeReads(day);
      await day.waitUntilHeld();
      await day.work();
      await service.release();
      const dialog = page.getByRole("dialog", { name: "Session expired" });
      await dialog.waitFor();
      await day.changeElsewhere();
      await dialog.getByLabel("Password").first().pressSequentially(password);
      await page.keyboard.press("Enter");
      await dialog.waitFor({ state: "detached" });
    },
  },
  {
    name: "the computer sleeps until the next day",
    async play(day) {
      const { page, service, client } = day;
      await page.clock.install();
      await day.do("description");
      await service.silenceStreams();
      await service.expireAccessTokens();
      await day.changeElsewhere();
      await page.clock.setSystemTime(Date.now() + 86_400_000);
      // After sleep, the device is awake a little before its network.
      await service.interfere({ cut: true, times: ALWAYS });
      client.tell({ type: "resume" });
      client.tell({ type: "focus" });
      await page.getByText("You're offline. Changes").waitFor();
      await day.do("comment");
      await service.letBe();
      await expect.poll(() => page.getByRole("button", { name: /^Overdue, / }).count()).toBe(1);
      await page.clock.setSystemTime(Date.now());
    },
  },
];
