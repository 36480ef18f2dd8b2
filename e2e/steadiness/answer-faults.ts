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
];
