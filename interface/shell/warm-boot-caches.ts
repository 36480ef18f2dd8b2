import type { LifeContext } from "@shared/common/life-context";
import { inboxList, inboxUnreadCount, OWN_INBOX } from "../core/inbox/store";
import { loadOwnTeams } from "../core/teams/list/own-teams";
import { readStoredLifeContext } from "../data/life-context";
import { runStaleResourceFetch } from "../data/stale-resource";
import { loadTaskCategories } from "../tasks/categories/use-task-categories";
import { fetchPersonalTasks, personalTaskListCache } from "../tasks/store/list-caches";
import { findLaunchPage, pageAt } from "./routes/pages";

/** Loads the data of the first pages while their code is loading. Never rejects. */
export async function warmBootCaches(lifeContext: LifeContext = readStoredLifeContext()): Promise<void> {
  await Promise.all([
    runStaleResourceFetch({
      cache: personalTaskListCache,
      key: lifeContext,
      fetcher: () => fetchPersonalTasks(lifeContext),
    }),
    Promise.allSettled([
      loadTaskCategories(lifeContext),
      inboxUnreadCount.load(OWN_INBOX),
      inboxList.load(OWN_INBOX),
      loadOwnTeams(),
    ]),
    findLaunchPage() === pageAt("/home") &&
      import("../today/home/day/warm").then(
        ({ warmToday }) => warmToday(),
        () => {},
      ),
  ]);
}
