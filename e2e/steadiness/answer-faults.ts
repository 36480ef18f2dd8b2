import { expect } from "vitest";
import { CREATE_MESSAGE, messageWith, sendMessage, showChannel } from "../channels";
import { ALWAYS, type Fault } from "./fault";

const WRITES = ["POST /tasks", "POST /tasks/:taskId/comments", "PATCH /tasks/:taskId"];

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
      await day.waitUntilHeld(3);
      await day.changeElsewhere();
      await day.edit();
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
    name: "a message is stored but its answer is lost",
    async play(day) {
      const { page, service } = day;
      await showChannel(page, "workshop-floor");
      await service.interfere({ request: CREATE_MESSAGE, afterActing: true, cut: true });
      await sendMessage(page, "hello");
      // Nobody presses "Retry": the next page brings the message, which takes the failed one's place.
      await page.locator('.msg:not([data-message-id^="pending-"])').waitFor();
      await expect.poll(() => page.locator(".conversation [role=alert]").count()).toBe(0);
      expect(await messageWith(page, "hello").count()).toBe(1);
      await day.showPlan();
    },
  },
];
