import { formatSidebarCount } from "../../kit/sidebar-count";

/** Only what has been loaded is counted. */
export const formatWaitingApprovalsCount = (count: number, hasMore: boolean): string | null =>
  count > 0 && hasMore ? `${count}+` : formatSidebarCount(count);
