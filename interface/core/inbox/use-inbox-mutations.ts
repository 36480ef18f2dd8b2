import type { Notification } from "@shared/teams/notifications";
import { useMemo } from "react";
import { resolveErrorMessage } from "../../base/error-messages";
import { useLatest } from "../../base/use-latest";
import { getCachedInboxList } from "../../data/notification-cache";
import type { StaleResourceState } from "../../data/use-stale-resource";
import { useToast } from "../../kit";
import {
  applyOptimisticMarkAllRead,
  applyOptimisticMarkRead,
  applyOptimisticMarkUnread,
  rollbackMarkRead,
} from "./optimistic";

type Inbox = readonly Notification[];

/** Each shows at once, and is taken back with a toast when the service refuses. */
export function useNotificationInboxMutations(list: StaleResourceState<Inbox>, count: StaleResourceState<number>) {
  const { toast } = useToast();
  const shown = useLatest({ list: list.data, count: count.data });
  const { setData: setList } = list;
  const { setData: setCount } = count;

  return useMemo(() => {
    // The cache already has what was changed since the last render.
    const listed = () => getCachedInboxList() ?? shown.current.list;
    const addUnread = (by: number) => setCount((before) => Math.max(0, before + by));

    async function mark(id: string, read: boolean, fallback: string) {
      const before = listed().find((item) => item.id === id);
      if (!before || (!read && !before.readAt)) {
        return;
      }
      const unreadChange = Number(!read) - Number(!before.readAt);
      const readAt = before.readAt ?? new Date().toISOString();
      setList((items) => (read ? applyOptimisticMarkRead(items, id, readAt) : applyOptimisticMarkUnread(items, id)));
      addUnread(unreadChange);
      try {
        const saved = await (read ? window.notifications.markRead(id) : window.notifications.markUnread(id));
        setList((items) => items.map((item) => (item.id === id ? saved : item)));
      } catch (failure) {
        setList((items) => rollbackMarkRead(items, id, before));
        addUnread(-unreadChange);
        toast.error(resolveErrorMessage(failure, fallback));
      }
    }

    return {
      markRead: (id: string) => mark(id, true, "Failed to mark notification as read"),
      markUnread: (id: string) => mark(id, false, "Failed to mark notification as unread"),
      async markAllRead() {
        const before = { list: listed(), count: shown.current.count };
        setList(applyOptimisticMarkAllRead(before.list, new Date().toISOString()));
        setCount(0);
        try {
          await window.notifications.markAllRead();
        } catch (failure) {
          setList(before.list);
          setCount(before.count);
          toast.error(resolveErrorMessage(failure, "Failed to mark all notifications as read"));
        }
      },
    };
  }, [shown, setList, setCount, toast]);
}
