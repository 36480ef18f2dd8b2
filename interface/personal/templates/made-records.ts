import type { TemplateKind } from "@shared/productivity/templates";
import { projectLists } from "../../core/projects/list-cache";
import { projectRequests } from "../../core/projects/requests";
import { type ProductivityScope, scopeKey, scopeTeamId } from "../../core/teams/productivity-scope";
import type { Made } from "../../data/lost-answers";
import { personalTaskListCache, readUsableTasks, teamTaskListCache } from "../../tasks/store/list-caches";
import { taskRequests } from "../../tasks/store/requests";
import { routineRequests } from "../routines/requests";
import { KIND_CATEGORIES } from "./kinds";

/** The result of applying a template: the main record, and the kinds of all records created with it. */
interface Applied {
  id: string | undefined;
  kinds: readonly TemplateKind[];
}

type CreatedIds = Awaited<ReturnType<typeof window.templates.apply>>["createdIds"];

export const describeApplied = ({ projectId, taskIds, routineIds }: CreatedIds): Applied => {
  const ids = { project: projectId ?? undefined, routine: routineIds[0], task: taskIds[0] };
  return {
    id: ids.project ?? ids.task ?? ids.routine,
    kinds: KIND_CATEGORIES.filter((kind) => ids[kind] !== undefined),
  };
};

interface Records {
  /** The records that have been loaded so far. */
  known: (scope: ProductivityScope) => readonly Made[];
  list: (scope: ProductivityScope, title: string) => Promise<readonly (Made & { title: string })[]>;
}

export const knownTasks = (scope: ProductivityScope): readonly Made[] =>
  readUsableTasks(scopeTeamId(scope) ? teamTaskListCache : personalTaskListCache, scopeKey(scope)) ?? [];

const RECORDS: Record<TemplateKind, Records> = {
  task: { known: knownTasks, list: (scope, title) => taskRequests(scope).listLike(title) },
  routine: { known: () => [], list: (scope) => routineRequests(scope).listAll() },
  project: {
    known: (scope) => projectLists.peek({ scope, status: "active" }) ?? [],
    list: async (scope) => (await projectRequests(scope).list("active")).projects,
  },
};

/** For `makeOnce`: finds the record that a template has created if the answer was lost. */
export const appliedBefore = (scope: ProductivityScope, kind: TemplateKind, title: string) => ({
  known: RECORDS[kind].known(scope),
  async findMade(isNew: (record: Made) => boolean): Promise<Applied | undefined> {
    const found = (await RECORDS[kind].list(scope, title)).find((record) => record.title === title && isNew(record));
    return found && { id: found.id, kinds: kind === "project" ? KIND_CATEGORIES : [kind] };
  },
});
