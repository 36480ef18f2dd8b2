import { CREATE_MESSAGE } from "../channels";
import type { Workday } from "./workday";

export interface Fault {
  name: string;
  /** Causes the fault, lets the user work and ends the fault. Afterwards the first account has the tour's task open. */
  play(day: Workday): Promise<void>;
}

/** As the number of requests to interfere with: all of them until `letBe` is called. */
export const ALWAYS = 10_000;

/** The requests that the user's work sends. */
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
