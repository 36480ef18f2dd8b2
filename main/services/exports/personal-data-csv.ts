import { strToU8, zipSync } from "fflate";
import { toCsvRow } from "../csv";
import type { ExportData } from "./gather";

/** A header row, then a row with these fields for each record. */
function toCsvTable<Rec>(records: readonly Rec[], columns: readonly (keyof Rec & string)[]): string {
  const rows = [columns, ...records.map((record) => columns.map((column) => record[column]))];
  return rows.map((row) => `${toCsvRow(row)}\n`).join("");
}

const personalDataTables = (data: ExportData): Record<string, string> => ({
  profile: toCsvTable([data.profile], ["id", "email", "username", "displayName", "bio", "createdAt"]),
  tasks: toCsvTable(
    data.tasks.map((task) => ({ ...task, category: task.category?.name })),
    [
      "id",
      "lifeContext",
      "teamId",
      "title",
      "status",
      "priority",
      "category",
      "dueDate",
      "recurringTaskId",
      "createdAt",
      "updatedAt",
    ],
  ),
  habits: toCsvTable(data.habits, ["id", "title", "frequency", "targetCount", "archived", "createdAt"]),
  goals: toCsvTable(data.goals, ["id", "title", "status", "progressPercent", "targetDate", "createdAt"]),
  routines: toCsvTable(
    data.routines.map((routine) => ({ ...routine, stepCount: routine.steps.length })),
    ["id", "title", "timeOfDay", "archived", "stepCount", "createdAt"],
  ),
  "recurring-tasks": toCsvTable(data.recurringTasks, [
    "id",
    "lifeContext",
    "title",
    "status",
    "frequency",
    "interval",
    "dueTime",
    "nextDueDate",
    "priority",
    "category",
  ]),
  notifications: toCsvTable(data.notifications, ["id", "type", "title", "readAt", "createdAt"]),
  teams: toCsvTable(data.teams, ["id", "name", "slug", "lifeContext", "privacy", "callerRole"]),
});

export function buildCsvZip(data: ExportData): Uint8Array {
  const tables = Object.entries(personalDataTables(data));
  return zipSync(Object.fromEntries(tables.map(([name, text]) => [`${name}.csv`, strToU8(text)])));
}
