import type { LifeContext } from "@shared/common/life-context";
import { readStoredLifeContext } from "../data/life-context";
import {
  fetchInboxList,
  fetchUnreadCount,
  INBOX_LIST_CACHE_KEY,
  inboxListCache,
  UNREAD_COUNT_CACHE_KEY,
  unreadCountCache,
} from "../data/notification-cache";
import { prefetchStaleResource } from "../data/stale-resource";
import { fetchPersonalTasks, personalTaskListCache } from "../tasks/store/list-caches";
import { findLaunchPage, pageAt } from "./routes/pages";

/** Fetches what the first pages show, while their code is still on its way. Never rejects. */
export async function warmBootCaches(lifeContext: LifeContext = readStoredLifeContext()): Promise<void> {
  await Promise.all([
    prefetchStaleResource(personalTaskListCache, lifeContext, () => fetchPersonalTasks(lifeContext)),
    prefetchStaleResource(unreadCountCache, UNREAD_COUNT_CACHE_KEY, fetchUnreadCount),
    prefetchStaleResource(inboxListCache, INBOX_LIST_CACHE_KEY, fetchInboxList),
    findLaunchPage() === pageAt("/home") &&
      import("../today/home/day/warm").then(
        ({ warmToday }) => warmToday(),
        () => {},
      ),
  ]);
}
