import { CREATE_MESSAGE } from "../channels";
import type { Workday } from "./workday";

export interface Fault {
  name: string;
  /** Brings the fault about, lets the user work, and ends it. Leaves the first account with the plan open. */
  play(day: Workday): Promise<void>;
}

/** As `times` of an interference: until `letBe`. */
export const ALWAYS = 10_000;

/** The requests that the user's work makes. */
export const WRITES = [
  "POST /tasks",
  "POST /tasks/:taskId/comments",
  "PATCH /tasks/:taskId",
  "POST /notes",
  "PATCH /notes/:noteId",
  "PATCH /users/me/planning-prefs",
  "POST /habits/:habitId/check-ins",
  CREATE_MESSAGE,
];
