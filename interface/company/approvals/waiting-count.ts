import { formatSidebarCount } from "../../kit/sidebar-count";

/** Only counts loaded requests, and adds "+" if there are more. */
export const formatWaitingApprovalsCount = (count: number, hasMore: boolean): string | null =>
  count > 0 && hasMore ? `${count}+` : formatSidebarCount(count);
