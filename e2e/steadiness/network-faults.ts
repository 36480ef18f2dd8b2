import { failures } from "../../local-service/controls";
import type { Fault } from "./fault";

const ALWAYS = 10_000;

export const NETWORK_FAULTS: Fault[] = [
  {
    name: "the device is offline",
    async play(day) {
      day.client.tell({ type: "online", online: false });
      await day.page.getByText("You're offline. Changes").waitFor();
      await day.changeElsewhere();
      await day.work();
      await day.page.locator(".ui-sync__alert").waitFor();
      day.client.tell({ type: "online", online: true });
    },
  },
  {
    name: "the service answers 503",
    async play(day) {
      await day.service.interfere({ failure: failures.unavailable, times: ALWAYS });
      await day.work();
      await day.page.locator(".ui-sync__alert").waitFor();
      await day.service.letBe();
      await day.changeElsewhere();
    },
  },
];
