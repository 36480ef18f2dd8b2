import type { Task } from "@shared/productivity/tasks";
import type { Channel } from "@shared/teams/channels";
import { useAddressWriter, withParams } from "../../../base/address-writer";
import { t } from "../../../base/i18n";
import "./row.css";

export function resolveTaskChannelLabel(task: Task, channels: readonly Pick<Channel, "id" | "name">[]): string | null {
  const name = task.channelId && (task.channelName || channels.find(({ id }) => id === task.channelId)?.name);
  return name ? `#${name}` : null;
}

export const buildTeamChannelSearchParams = (prev: URLSearchParams, channelId: string): URLSearchParams =>
  withParams(prev, { tab: "messages", channel: channelId, message: null, task: null, view: null, section: null });

export interface TaskChannelProps {
  task: Task;
  channels: readonly Channel[];
}

/** A link to the task's channel. Depends on the address by itself, so that a new one doesn't redraw the whole list. */
export function TaskChannel({ task, channels }: TaskChannelProps) {
  const writeAddress = useAddressWriter();
  const label = resolveTaskChannelLabel(task, channels);
  return (
    task.channelId &&
    label && (
      <TeamTaskChannelChip
        channelId={task.channelId}
        label={label}
        onOpenChannel={(channelId) =>
          writeAddress(({ params }) => buildTeamChannelSearchParams(params, channelId), { push: { state: null } })
        }
      />
    )
  );
}

interface TeamTaskChannelChipProps {
  channelId: string;
  label: string;
  onOpenChannel: (channelId: string) => void;
}

const TeamTaskChannelChip = ({ channelId, label, onOpenChannel }: TeamTaskChannelChipProps) => (
  <button
    type="button"
    className="tm-channel clip"
    title={t("Open {{channel}}", { channel: label })}
    onClick={(event) => {
      event.stopPropagation();
      onOpenChannel(channelId);
    }}
  >
    {label}
  </button>
);
