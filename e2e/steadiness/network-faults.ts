import { failures } from "../../local-service/controls";
import { ALWAYS, type Fault } from "./fault";

export const NETWORK_FAULTS: Fault[] = [
  {
    name: "the device is offline",
    async play(day) {
      day.client.tell({ type: "online", online: false });
      await day.page.getByText("You're offline. Changes").waitFor();
      await day.service.silenceStreams();
      await day.changeElsewhere();
      await day.workInVain();
      day.client.tell({ type: "online", online: true });
    },
  },
  {
    name: "the service is out of reach",
    async play(day) {
      await day.service.interfere({ cut: true, times: ALWAYS });
      await day.service.cutStreams();
      await day.changeElsewhere();
      await day.workInVain();
      await day.service.letBe();
    },
  },
  {
    name: "the event stream is cut",
    async play(day) {
      await day.service.interfere({ request: "GET /sync/stream", held: true });
      await day.service.cutStreams();
      await day.work();
      await day.waitUntilStored();
      await day.waitUntilHeld();
      await day.changeElsewhere();
      await day.service.release();
    },
  },
  {
    name: "the service answers 429",
    async play(day) {
      await day.service.interfere({ failure: failures.rateLimited(4) });
      await day.do("task");
      await day.page.getByText("Sync paused").waitFor();
      await day.changeElsewhere();
      for (const name of ["description", "comment", "completion", "message"] as const) {
        await day.do(name);
      }
      await day.showPlan();
    },
  },
  {
    name: "the service answers 503",
    async play(day) {
      await day.service.interfere({ failure: failures.unavailable, times: ALWAYS });
      await day.changeElsewhere();
      await day.workInVain();
      await day.service.letBe();
    },
  },
  {
    name: "a single read fails, and nothing happens after it",
    async play(day) {
      await day.service.interfere({ request: "GET /tasks", failure: failures.unavailable, times: ALWAYS });
      await day.changeElsewhere();
      await day.page.locator("#main-content").getByText("temporarily unavailable").waitFor();
      await day.service.letBe();
    },
  },
  {
    name: "the client starts before the network is there",
    async play(day) {
      await day.client.quit();
      await day.service.interfere({ cut: true, times: ALWAYS });
      day.client = await day.desk.start();
      await day.page.getByText("You'll be signed in as soon as").waitFor();
      await day.changeElsewhere();
      await day.service.letBe();
      await day.goOn();
    },
  },
];
