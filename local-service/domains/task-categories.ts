import type { tasksApi } from "@shared/api/tasks";
import type { TaskCategory } from "@shared/productivity/tasks";
import { refuse } from "../refusal";
import type { Caller, Handlers } from "../routes";
import { categories, tasks } from "./task-records";

const usersOf = ({ service }: Caller, categoryId: string) =>
  tasks.all(service).filter(({ record }) => record.categoryId === categoryId);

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

type CategoryOperation = "listCategories" | "createCategory" | "updateCategory" | "deleteCategory";

export const categoryHandlers: Pick<Handlers<typeof tasksApi>, CategoryOperation> = {
  listCategories: (call) => ({ categories: categories.list(call) }),

  createCategory(call) {
    checkName(call, call.body.name, call.body);
    return categories.create(call);
  },

  updateCategory(call) {
    const { name } = call.body;
    if (name !== undefined) {
      checkName(call, name, categories.get(call));
    }
    const category = categories.update(call);
    for (const row of usersOf(call, category.id)) {
      tasks.change(call.service, row, { category, updatedAt: row.record.updatedAt });
    }
    return category;
  },

  deleteCategory(call) {
    if (usersOf(call, categories.get(call).id).length > 0) {
      return refuse(409, "CATEGORY_IN_USE");
    }
    return categories.delete(call);
  },
};
