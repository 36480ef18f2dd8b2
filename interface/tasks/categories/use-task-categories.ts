import type { LifeContext } from "@shared/common/life-context";
import type { TaskCategory } from "@shared/productivity/tasks";
import { useMemo } from "react";
import { useLatest } from "../../base/use-latest";
import { createAccountCache } from "../../data/client-caches";
import { onCategoriesDataChanged } from "../../data/data-events";
import { useStaleResource } from "../../data/use-stale-resource";
import { useSyncInvalidation } from "../../data/use-sync-invalidation";
import { TASK_CATEGORIES } from "../model/categories";
import { watchAccount } from "../store/write-queue";

export type TaskCategoryOption = Pick<TaskCategory, "id" | "name" | "color">;
type Options = readonly TaskCategoryOption[];
type Change = (options: Options) => Options;

/** By life context. */
export const taskCategoryCache = createAccountCache<Options>();

/** Shown until the service's list is there, and when it can't be had. */
export const DEFAULT_CATEGORIES: Options = TASK_CATEGORIES;

const toOption = ({ id, name, color }: TaskCategory): TaskCategoryOption => ({ id, name, color });

/** The reads under way, each with the writes that were answered since it began: it may have been served before them. */
const reads = new Set<{ lifeContext: LifeContext; meanwhile: Change[] }>();

async function fetchCategories(lifeContext: LifeContext): Promise<Options> {
  const meanwhile: Change[] = [];
  const read = { lifeContext, meanwhile };
  reads.add(read);
  try {
    const fetched: Options = (await window.tasks.listCategories({ lifeContext })).categories.map(toOption);
    return meanwhile.reduce((options, change) => change(options), fetched);
  } finally {
    reads.delete(read);
  }
}

export function useTaskCategories(lifeContext: LifeContext, isAuthenticated: boolean) {
  const { data, setData, isLoading, isRefreshing, error, refresh } = useStaleResource({
    cache: taskCategoryCache,
    key: lifeContext,
    initial: DEFAULT_CATEGORIES,
    fallback: () => DEFAULT_CATEGORIES,
    enabled: isAuthenticated,
    fetcher: () => fetchCategories(lifeContext),
  });
  useSyncInvalidation((_, change) => {
    // Also those of the workspace that isn't shown: they would pass for fresh on the way back to it.
    for (const context of change?.lifeContext ? [change.lifeContext] : [lifeContext, ...taskCategoryCache.keys()]) {
      taskCategoryCache.outdate(context);
    }
    if ((change?.lifeContext ?? lifeContext) === lifeContext) {
      void refresh();
    }
  }, onCategoriesDataChanged);
  const shownContext = useLatest(lifeContext);

  const actions = useMemo(() => {
    /** The answer belongs to the account and the life context that were shown when it was asked for. */
    async function write<Answer>(request: Promise<Answer>, change: (options: Options, answer: Answer) => Options) {
      const context = shownContext.current;
      const isSameAccount = watchAccount();
      const answer = await request;
      for (const read of reads) {
        if (isSameAccount() && read.lifeContext === context) {
          read.meanwhile.push((options) => change(options, answer));
        }
      }
      if (isSameAccount() && context === shownContext.current) {
        setData((options) => change(options, answer));
      } else {
        taskCategoryCache.invalidate(context);
      }
      return answer;
    }
    const without = (options: Options, id: string) => options.filter((option) => option.id !== id);
    return {
      refresh: () => refresh({ force: true }),
      createCategory: (data: { name: string; color: string }) =>
        write(
          window.tasks.createCategory({ ...data, lifeContext: shownContext.current }).then(toOption),
          // The service's event may have brought it already.
          (options, created) => [...without(options, created.id), created],
        ),
      updateCategory: (id: string, data: { name: string } | { color: string }) =>
        write(window.tasks.updateCategory(id, data).then(toOption), (options, updated) =>
          options.map((option) => (option.id === id ? updated : option)),
        ),
      async deleteCategory(id: string) {
        await write(window.tasks.deleteCategory(id), (options) => without(options, id));
      },
    };
  }, [shownContext, setData, refresh]);

  return { categories: data, isLoading, isRefreshing, error, ...actions };
}
