/*
 * Manages task categories, which belong to a single user even when the request concerns a team.
 * Built-in categories become the user's own records only when a list is empty or a built-in id is
 * used. Tasks hold a copy of their category beside its id, so updating a category also updates the
 * tasks that use it, and a category in use can't be deleted.
 */
import type { tasksApi } from "@shared/api/tasks";
import type { LifeContext } from "@shared/common/life-context";
import { BUILT_IN_TASK_CATEGORIES } from "@shared/productivity/task-categories";
import type { TaskCategory } from "@shared/productivity/tasks";
import { mayRead } from "../access";
import { refuse } from "../refusal";
import type { Caller, Handlers } from "../routes";
import { categories, tasks } from "./task-records";

/**
 * The users meant here are tasks, not people. Tasks of other owners and of teams count as well.
 */
const usersOf = ({ service }: Caller, categoryId: string) =>
  tasks.all(service).filter(({ record }) => record.categoryId === categoryId);

/**
 * Names must be unique for one user within a life context, regardless of case. A new category has
 * no id, so it is compared with all of these. An existing one skips itself, which allows a change
 * from "work" to "Work".
 */
function checkName(
  { service, user }: Caller,
  name: string,
  category: Pick<TaskCategory, "lifeContext"> & { id?: string },
) {
  const taken = categories
    .all(service)
    .filter(({ owner, record }) => owner === user.id && record.lifeContext === category.lifeContext)
    .some(({ record }) => record.id !== category.id && record.name.toLowerCase() === name.toLowerCase());
  if (taken) {
    refuse(409, "DUPLICATE_CATEGORY_NAME");
  }
}

/** Returns the user's categories in a life context. If there are none yet, the built-in ones are added first. */
function categoriesOf(call: Caller, lifeContext: LifeContext): TaskCategory[] {
  const own = categories.list({ ...call, team: null, query: { lifeContext } });
  // An empty list is the only sign that the built-in categories are needed, so a user who deletes
  // the last category of a life context gets them again on the next call.
  return own.length > 0 ? own : BUILT_IN_TASK_CATEGORIES.map((builtIn) => addBuiltIn(call, builtIn, lifeContext));
}

const addBuiltIn = (
  { service, user }: Caller,
  { name, color }: Pick<TaskCategory, "name" | "color">,
  lifeContext: LifeContext,
) => categories.insert(service, { owner: user.id, team: null }, { name, color, lifeContext });

/**
 * Returns the user's category. Until the client has loaded the list, it uses the ids of built-in ones, which stand for
 * the user's own categories of the same name.
 */
export function reachCategory(call: Caller, id: string, lifeContext: LifeContext): TaskCategory {
  const builtIn = BUILT_IN_TASK_CATEGORIES.find((category) => category.id === id);
  if (!builtIn) {
    // The team is set to null because categories are personal, even if the task belongs to a team.
    return categories.reach({ ...call, team: null }, mayRead, id).record;
  }
  // The match is by name, since the user's copy is a record of its own. If the user has renamed or
  // deleted that copy, the built-in category is added again.
  return (
    categoriesOf(call, lifeContext).find(({ name }) => name === builtIn.name) ?? addBuiltIn(call, builtIn, lifeContext)
  );
}

type CategoryOperation = "listCategories" | "createCategory" | "updateCategory" | "deleteCategory";

export const categoryHandlers: Pick<Handlers<typeof tasksApi>, CategoryOperation> = {
  listCategories: (call) => ({ categories: categoriesOf(call, call.query.lifeContext) }),

  createCategory(call) {
    checkName(call, call.body.name, call.body);
    return categories.create(call);
  },

  updateCategory(call) {
    const { name } = call.body;
    if (name !== undefined) {
      // The stored category supplies the life context and the id, so that the name is compared
      // within the right group and not with itself.
      checkName(call, name, categories.get(call));
    }
    const category = categories.update(call);
    for (const row of usersOf(call, category.id)) {
      // The copy in each task is replaced, or tasks would go on showing the old name or color.
      // Their updatedAt is passed along unchanged, because the tasks themselves weren't edited.
      tasks.change(call.service, row, { category, updatedAt: row.record.updatedAt });
    }
    return category;
  },

  deleteCategory(call) {
    // Getting the category first refuses an unknown id before the tasks are searched. Without the
    // check for use, tasks would keep the id and copy of a category that is gone.
    if (usersOf(call, categories.get(call).id).length > 0) {
      return refuse(409, "CATEGORY_IN_USE");
    }
    return categories.delete(call);
  },
};
