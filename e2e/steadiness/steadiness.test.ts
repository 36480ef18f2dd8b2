import { it } from "vitest";
import { ANSWER_FAULTS } from "./answer-faults";
import { expectSteady } from "./check";
import { ENDING_FAULTS } from "./ending-faults";
import type { Fault } from "./fault";
import { NETWORK_FAULTS } from "./network-faults";
import { SESSION_FAULTS } from "./session-faults";
import { Workday } from "./workday";

const FAULTS: Fault[] = [...NETWORK_FAULTS, ...ANSWER_FAULTS, ...SESSION_FAULTS, ...ENDING_FAULTS];

/** `FAULT=offline` only plays the faults whose names contain "offline". */
const CHOSEN = new RegExp(process.env.FAULT ?? "");

it("loses nothing, does nothing twice and keeps accounts apart through a day of faults", async () => {
  const day = await Workday.begin();
  for (const { name, play } of FAULTS.filter(({ name }) => CHOSEN.test(name))) {
    try {
      await play(day);
      await expectSteady(day);
    } catch (failure) {
      if (failure instanceof Error) {
        failure.message = `When ${name}: ${failure.message}`;
      }
      throw failure;
    }
  }
}, 600_000);
