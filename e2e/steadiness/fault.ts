import type { Workday } from "./workday";

export interface Fault {
  name: string;
  /** Brings the fault about, lets the user work, and ends it. Leaves the first account with the plan open. */
  play(day: Workday): Promise<void>;
}

/** As `times` of an interference: until `letBe`. */
export const ALWAYS = 10_000;
