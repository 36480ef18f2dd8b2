import { habitCheckInSchema, habitSchema } from "@shared/productivity/habits";
import { noteSchema } from "@shared/productivity/notes";
import { planningPrefsSchema } from "@shared/productivity/planning-prefs";
import { taskSchema } from "@shared/productivity/tasks";
import { channelMessageSchema } from "@shared/teams/channel-messages";
import { z } from "zod";
import type { Desk } from "../client";

export type Stored = Awaited<ReturnType<typeof readStored>>;

/** Reads a user's records directly from the service, without the client. */
export async function readStored(service: Desk["service"], email: string) {
  const read = async <Rec>(collection: string, schema: z.ZodType<Rec>): Promise<Rec[]> =>
    z.array(schema).parse(await service.owned({ collection, email }));
  const [tasks, notes, prefs, messages, habits, checkIns] = await Promise.all([
    read("tasks", taskSchema),
    read("notes", noteSchema),
    read("planning-prefs", planningPrefsSchema),
    read("channel-messages", channelMessageSchema.pick({ text: true })),
    read("habits", habitSchema.pick({ id: true, title: true })),
    read("habit-check-ins", habitCheckInSchema),
  ]);
  return {
    tasks: tasks.filter(({ lifeContext, teamId, archivedAt }) => lifeContext === "personal" && !teamId && !archivedAt),
    notes,
    journal: prefs.flatMap(({ reflections }) => Object.values(reflections)).join(" "),
    messages: messages.map(({ text }) => text),
    /** The title of the habit, once for each check-in. */
    checkIns: checkIns.map(({ habitId }) => habits.find(({ id }) => id === habitId)?.title),
  };
}
