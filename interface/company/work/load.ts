import type { Project } from "@shared/productivity/projects";
import type { Task } from "@shared/productivity/tasks";
import type { Team } from "@shared/teams/teams";
import { projectLists } from "../../core/projects/list-cache";
import { fetchTeamSubtree } from "../../core/teams/data/subtree";
import { loadStaleResource, refuseWhileUnreachable } from "../../data/stale-resource";
import { fetchTeamTasks, readUsableTasks, teamTaskListCache } from "../../tasks/store/list-caches";
import { isRefusal } from "../refusals";

export interface CompanyWork {
  /** All teams below the company, with or without the company itself. */
  teams: readonly Team[];
  /** The active ones, the company's own among them. */
  projects: readonly Project[];
  /** Of the teams below the company, done ones too. */
  tasks: readonly Task[];
  /** The first failure that is no refusal, else null. With one, the lists are incomplete or old. */
  error: unknown;
  /** False when the projects or the tasks failed altogether: the empty lists then don't mean zero. */
  isRead: boolean;
}

export const EMPTY_COMPANY_WORK: CompanyWork = { teams: [], projects: [], tasks: [], error: null, isRead: false };

/** A team's list; after a failure, what was held of it before. One that is refused has neither. */
interface TeamList<Item> {
  items?: readonly Item[] | undefined;
  failure?: unknown;
}

const settle = <Item>(answer: Promise<readonly Item[]>, held?: () => readonly Item[] | undefined) =>
  answer.then(
    (items): TeamList<Item> => ({ items }),
    (failure): TeamList<Item> => (isRefusal(failure) ? {} : { items: held?.(), failure }),
  );

function readProjects({ id: teamId, lifeContext }: Pick<Team, "id" | "lifeContext">) {
  const key = { scope: { teamId, lifeContext }, status: "active" } as const;
  return settle(projectLists.load(key), () => projectLists.peek(key));
}

const readTasks = ({ id, lifeContext }: Team) =>
  settle(
    loadStaleResource(teamTaskListCache, id, () => fetchTeamTasks(id, lifeContext)),
    () => readUsableTasks(teamTaskListCache, id),
  );

const isAnyRead = (lists: readonly TeamList<unknown>[]) =>
  lists.some(({ items }) => items) || !lists.some(({ failure }) => failure);

function mergeById<Item extends { id: string }>(lists: readonly TeamList<Item>[]): Item[] {
  const merged = new Map<string, Item>();
  for (const { items = [] } of lists) {
    for (const item of items) {
      merged.set(item.id, item);
    }
  }
  return [...merged.values()];
}

async function readSubtree(rootTeamId: string) {
  // The caches would pass old lists off as current.
  refuseWhileUnreachable();
  return fetchTeamSubtree(rootTeamId);
}

/** Puts the work together from the teams' own caches, and reads only those that aren't fresh. Never rejects. */
export async function loadCompanyWorkData(rootTeamId: string, { withTasks = true } = {}): Promise<CompanyWork> {
  const { items: teams = [], failure } = await settle(readSubtree(rootTeamId));
  if (failure) {
    return { ...EMPTY_COMPANY_WORK, error: failure };
  }
  const below = teams.filter(({ id, workspaceKind }) => id !== rootTeamId && workspaceKind !== "company");
  const [projects, tasks] = await Promise.all([
    Promise.all([{ id: rootTeamId, lifeContext: "business" as const }, ...below].map(readProjects)),
    Promise.all(withTasks ? below.map(readTasks) : []),
  ]);
  return {
    teams,
    projects: mergeById(projects).filter(({ status }) => status === "active"),
    tasks: mergeById(tasks),
    error: [...projects, ...tasks].find((list) => list.failure)?.failure ?? null,
    isRead: isAnyRead(projects) && isAnyRead(tasks),
  };
}
