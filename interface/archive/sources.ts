/*
 * Gives the five kinds one common interface over their different bridge calls, so that the archive
 * can load, restore and delete without knowing the kind. Each load maps its records to archive
 * entries. Restore and remove change one record and tell no other page, so the caller has to call
 * `notify` once its batch is done.
 */
import type { LifeContext } from "@shared/common/life-context";
import { ignoreErrors } from "../base/ignore-errors";
import {
  dispatchGoalsDataChanged,
  dispatchHabitsDataChanged,
  dispatchProjectsDataChanged,
  dispatchRoutinesDataChanged,
  dispatchTasksDataChanged,
} from "../data/data-events";
import { withTaskEcho } from "../data/task-echoes";
import { fetchPersonalTasks } from "../tasks/store/list-caches";
import type { ArchiveEntry } from "./entries";
import type { ArchiveKind } from "./kinds";

interface ArchiveSource {
  /**
   * Tasks and projects are loaded for the given life context. Goals, habits and routines ignore it
   * and give the same list in each one.
   */
  load(lifeContext: LifeContext): Promise<ArchiveEntry[]>;
  /**
   * Unlike `remove`, this passes on every error, including the one for a record that is gone.
   */
  restore(id: string): Promise<unknown>;
  /** Also resolves if the record no longer exists. */
  remove(id: string): Promise<unknown>;
  /** Makes the other pages reload this kind. */
  notify(lifeContext: LifeContext): void;
}

/** Only tasks have an archiving date. For others, the last change is used. */
const sinceLastChange = (kind: ArchiveKind, records: readonly { id: string; title: string; updatedAt: string }[]) =>
  records.map(({ id, title, updatedAt }): ArchiveEntry => ({ id, kind, title, archivedAt: updatedAt }));

export const ARCHIVE_SOURCES: Readonly<Record<ArchiveKind, ArchiveSource>> = {
  task: {
    async load(lifeContext) {
      const tasks = await fetchPersonalTasks(lifeContext, {}, true);
      // Tasks without an archiving date are dropped here, which also leaves `archivedAt` as a
      // plain string for the entry.
      return tasks.flatMap(({ id, title, archivedAt }) => (archivedAt ? { id, kind: "task", title, archivedAt } : []));
    },
    // The date is what marks a task as archived, so clearing it is the whole restore.
    restore: (id) => withTaskEcho(null, window.tasks.update(id, { archivedAt: null })),
    // Only this code is swallowed. Another one, such as FORBIDDEN, still rejects and stops the
    // caller's batch.
    remove: (id) => withTaskEcho(null, window.tasks.delete(id)).catch(ignoreErrors("TASK_NOT_FOUND")),
    // `force` because the active list may count as fresh although it lacks the restored task.
    notify: (lifeContext) => dispatchTasksDataChanged({ lifeContext, force: true }),
  },
  project: {
    load: async (lifeContext) =>
      sinceLastChange("project", (await window.projects.list({ lifeContext, status: "archived" })).projects),
    // A project comes back as active, whatever status it had before it was archived. Goals do the
    // same.
    restore: (id) => window.projects.update(id, { status: "active" }),
    remove: (id) => window.projects.delete(id).catch(ignoreErrors("PROJECT_NOT_FOUND")),
    notify: (lifeContext) => dispatchProjectsDataChanged({ lifeContext }),
  },
  goal: {
    load: async () => sinceLastChange("goal", (await window.goals.list({ status: "archived" })).goals),
    restore: (id) => window.goals.update(id, { status: "active" }),
    remove: (id) => window.goals.delete(id).catch(ignoreErrors("GOAL_NOT_FOUND")),
    // The event names no life context, in keeping with `load`, which doesn't filter by one.
    notify: () => dispatchGoalsDataChanged(),
  },
  habit: {
    // Habits and routines carry a boolean flag where projects and goals use a status.
    load: async () => sinceLastChange("habit", (await window.habits.list({ archived: true })).habits),
    restore: (id) => window.habits.update(id, { archived: false }),
    remove: (id) => window.habits.delete(id).catch(ignoreErrors("HABIT_NOT_FOUND")),
    notify: () => dispatchHabitsDataChanged(),
  },
  routine: {
    load: async () => sinceLastChange("routine", (await window.routines.list({ archived: true })).routines),
    restore: (id) => window.routines.update(id, { archived: false }),
    remove: (id) => window.routines.delete(id).catch(ignoreErrors("ROUTINE_NOT_FOUND")),
    notify: () => dispatchRoutinesDataChanged(),
  },
};
