import type { Channel } from "@shared/teams/channels";
import { t } from "../../base/i18n";
import type { ContextMenuItem } from "../../kit/menus/context-menu-items";
import { reorderOrderedIds } from "../../kit/reorder/order";

export { upsertById as upsertTeamChannel } from "@shared/common/upsert";

interface ChannelPositionUpdate {
  channelId: string;
  position: number;
}

export const removeTeamChannel = (channels: readonly Channel[], channelId: string): Channel[] =>
  channels.filter(({ id }) => id !== channelId);

export const applyTeamChannelReorder = (
  channels: readonly Channel[],
  updates: readonly ChannelPositionUpdate[],
): Channel[] =>
  channels.map((channel) => {
    const update = updates.findLast(({ channelId }) => channelId === channel.id);
    return update ? { ...channel, position: update.position } : channel;
  });

/** Reuses the existing position numbers, so that only channels between the two places change. */
export function buildChannelReorderUpdates(
  sortedChannels: readonly Channel[],
  fromIndex: number,
  toIndex: number,
): ChannelPositionUpdate[] {
  if (!sortedChannels[toIndex]) {
    return [];
  }
  const positions = new Map(sortedChannels.map(({ id, position }) => [id, position]));
  return reorderOrderedIds([...positions.keys()], fromIndex, toIndex).flatMap((channelId, index) => {
    const position = sortedChannels[index]?.position;
    return position === undefined || position === positions.get(channelId) ? [] : [{ channelId, position }];
  });
}

export const buildChannelContextMenuItems = (
  isDefaultChannel: boolean,
  { onEdit, onDelete }: { onEdit: () => void; onDelete?: () => void },
): ContextMenuItem[] => [
  { id: "edit", label: t("Edit channel"), onSelect: onEdit },
  ...(!isDefaultChannel && onDelete
    ? [{ id: "delete", label: t("Delete channel"), destructive: true, onSelect: onDelete }]
    : []),
];
