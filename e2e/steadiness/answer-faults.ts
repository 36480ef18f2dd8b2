import { expect } from "vitest";
import { failures } from "../../local-service/controls";
import { CREATE_MESSAGE, messageWith, sendMessage, showChannel } from "../channels";
import { ALWAYS, type Fault, WRITES } from "./fault";

export const ANSWER_FAULTS: Fault[] = [
  {
    name: "a list from before the user's writes arrives after them",
    async play(day) {
      await day.service.interfere({ request: "GET /tasks", afterActing: true, held: true });
      await day.changeElsewhere();
      await day.waitUntilHeld();
      await day.work();
      await day.waitUntilStored();
      await day.changeElsewhere();
      await day.service.release();
    },
  },
  {
    name: "the answers to writes arrive late, the last one first",
    async play(day) {
      for (const request of WRITES) {
        await day.service.interfere({ request, afterActing: true, held: true, times: ALWAYS });
      }
      await day.work();
      await day.waitUntilHeld(5);
      await day.changeElsewhere();
      await day.do("description");
      await day.service.letBe();
      await day.service.release();
    },
  },
  {
    name: "writes are done but their answers are lost",
    async play(day) {
      for (const request of WRITES) {
        await day.service.interfere({ request, afterActing: true, cut: true, times: ALWAYS });
      }
      await day.work();
      await day.waitUntilStored();
      await day.service.letBe();
      await day.changeElsewhere();
    },
  },
  {
    name: "a write fails when the user has left its page",
    async play(day) {
      for (const [name, request] of [
        ["journal", "PATCH /users/me/planning-prefs"],
        ["note", "POST /notes"],
        ["message", CREATE_MESSAGE],
        ["habit", "POST /habits/:habitId/check-ins"],
      ] as const) {
        await day.service.interfere({ request, held: true, failure: failures.unavailable });
        await day.do(name);
        await day.showPlan();
        await day.waitUntilHeld();
        const { told } = day.ledger;
        const before = told.length;
        await day.service.release();
        await expect.poll(() => told.length, { message: `a failed ${name} is told` }).toBeGreaterThan(before);
      }
    },
  },
  {
    name: "a message is stored but its answer is lost",
    async play(day) {
      const { page, service } = day;
      await showChannel(page, "workshop-floor");
      await service.interfere({ request: CREATE_MESSAGE, afterActing: true, cut: true });
      await sendMessage(page, "hello");
      // Nobody presses "Retry": when the channel is reloaded, the stored message has to replace the failed one.
      await messageWith(page, "hello").and(page.locator(':not([data-message-id^="pending-"])')).waitFor();
      await expect.poll(() => page.locator(".conversation [role=alert]").count()).toBe(0);
      expect(await messageWith(page, "hello").count()).toBe(1);
      await day.showPlan();
    },
  },
];
