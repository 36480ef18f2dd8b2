/*
 * Turns the short task descriptions from `task-content.ts` into full records. Categories are
 * inserted first, because each task stores a copy of its category along with the id. Then `plant`
 * handles the three lists one after the other, filling in defaults, resolving names to accounts
 * and turning day offsets into dates. People and the team must already exist.
 */
import type { LifeContext } from "@shared/common/life-context";
import type { Task, TaskCategory } from "@shared/productivity/tasks";
import { type Account, nameOf } from "../accounts";
import { categories, tasks } from "../domains/task-records";
import { keepFile } from "../files";
import { newId } from "../ids";
import { refuse } from "../refusal";
import type { Service } from "../state";
import { inDays, pastDay } from "./days";
import { findPerson, findTeamNamed, JONAS, MAJA, PRIYA, SPRING_LAUNCH } from "./people";
import { BUSINESS_TASKS, CATEGORIES, PERSONAL_TASKS, type SeedTask, TEAM_TASKS } from "./task-content";

const PEOPLE = { maja: MAJA, priya: PRIYA, jonas: JONAS };

export function seedTasks(service: Service): void {
  const person = (name: keyof typeof PEOPLE): Account => findPerson(service, PEOPLE[name]);
  const maja = person("maja");
  const team = findTeamNamed(service, SPRING_LAUNCH).id;

  // The key joins context and name, as in "business:Finance", because some names occur in both
  // contexts and would otherwise overwrite each other.
  const named = new Map<string, TaskCategory>();
  for (const [name, lifeContext, color] of CATEGORIES) {
    named.set(
      `${lifeContext}:${name}`,
      categories.insert(service, { owner: maja.id, team: null }, { name, lifeContext, color }),
    );
  }

  const plant = (seed: SeedTask, position: number, lifeContext: LifeContext, teamId: string | null = null) => {
    // A missing category becomes an empty name, for which the map has no entry, so the task ends
    // up with null.
    const { due, start, done, created = -9, category: name = "", subtasks = [], comments = [], by = "maja" } = seed;
    const owner = person(by).id;
    const category = named.get(`${lifeContext}:${name}`) ?? null;
    // Compared with undefined because 0 is a valid value: a task completed today has `done: 0`,
    // which a plain truth test would take for unfinished.
    const finished = done === undefined ? null : pastDay(done, "16:20");
    // The earlier of two days is used. With `done: -9` that is -12 instead of the default -9, and
    // with `done: -1` it stays -9. A task is thus never created after its completion.
    const createdAt = inDays(Math.min(created, (done ?? 0) - 3), "09:10");
    tasks.insert(
      service,
      { owner, team: teamId },
      {
        title: seed.title,
        description: seed.description,
        lifeContext,
        status: finished ? "done" : (seed.status ?? "todo"),
        priority: seed.priority ?? "medium",
        category,
        categoryId: category?.id,
        dueDate: due && inDays(...due),
        startDate: start && inDays(...start),
        reminderMinutesBefore: seed.reminder,
        estimateHours: seed.hours,
        assigneeId: seed.assignee && person(seed.assignee).id,
        tags: seed.tags,
        position,
        subtasks: subtasks.map(([text, state], order) => ({ id: newId(), text, done: state === "done", order })),
        attachments: seed.files?.map((file) => keepFile(service, ...file)),
        comments: comments.map(([author, text, day, time]) => {
          // The author's name is stored next to the id, as it reads at the time of seeding.
          const { id: authorId } = person(author);
          return { id: newId(), authorId, authorName: nameOf(service, authorId), text, createdAt: pastDay(day, time) };
        }),
        ...(teamId && { visibility: "public", memberAccess: "edit", sharedWithUserIds: [], editorUserIds: [] }),
        completedAt: finished,
        completedByUserId: finished && owner,
        createdAt,
        updatedAt: finished ?? createdAt,
      },
    );
  };

  BUSINESS_TASKS.forEach((seed, position) => {
    plant(seed, position, "business");
  });
  PERSONAL_TASKS.forEach((seed, position) => {
    plant(seed, position, "personal");
  });
  // Only these tasks pass a team, and with it `plant` adds the fields for visibility and access.
  TEAM_TASKS.forEach((seed, position) => {
    plant(seed, position, "business", team);
  });
}

/**
 * Returns the bare record, for callers that only read. With several tasks of the same title, the
 * first one counts.
 */
export const findTaskNamed = (service: Service, title: string): Task =>
  tasks.all(service).find(({ record }) => record.title === title)?.record ?? refuse(404, "TASK_NOT_FOUND");
