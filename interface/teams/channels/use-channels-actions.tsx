import { msg } from "@shared/i18n/msg";
import type { Channel } from "@shared/teams/channels";
import { useMemo, useRef, useState } from "react";
import { resolveErrorMessage } from "../../base/error-messages";
import { useTranslation } from "../../base/i18n";
import { canDeleteChannel } from "../../core/teams/channels/kinds";
import { teamChannels } from "../../core/teams/data/sections";
import { useTeamPage } from "../../core/teams/page-context";
import { sendInTurn } from "../../data/pending-writes";
import { watchAccount } from "../../data/write-queue";
import { ConfirmDialog } from "../../kit/dialog/confirm-dialog";
import { useConfirmedAction } from "../../kit/dialog/use-confirmed-action";
import { useDialogSubject } from "../../kit/dialog/use-dialog-subject";
import { replayField } from "../../kit/fields/forms";
import type { FormEdit } from "../../kit/fields/use-form";
import { useToast } from "../../kit/toasts/toast-provider";
import {
  TeamChannelSidebarOverlays,
  useTeamChannelSidebarActions,
  wordSaveFailure,
} from "../../messaging/channels/create-channel";
import {
  applyTeamChannelReorder,
  buildChannelContextMenuItems,
  buildChannelReorderUpdates,
  removeTeamChannel,
  upsertTeamChannel,
} from "../../messaging/channels/list-operations";
import { replayOverwriteEdit } from "../../messaging/channels/tri-state";
import type { ChannelEditorValues } from "../../messaging/channels/use-editor-form";

export type TeamChannelsActions = ReturnType<typeof useTeamChannelsActions>;

/**
 * The actions for a team's channels, shared by the tab and the settings page. After an error, the list is reloaded.
 * Both render `editor` themselves. `overlays` contains the dialogs.
 */
export function useTeamChannelsActions() {
  const { t } = useTranslation();
  const { toast } = useToast();
  const { team } = useTeamPage();
  const creating = useTeamChannelSidebarActions("text");
  const editor = useDialogSubject<Channel>();
  const [error, setError] = useState<string | null>(null);

  async function handleUpdate(
    channel: Channel,
    { name, topic }: ChannelEditorValues,
    edit: FormEdit<ChannelEditorValues>,
  ) {
    const { changed } = edit;
    async function send() {
      const changesPermissions = "permissionOverwrites" in changed;
      const current = changesPermissions ? await teamChannels.readForWrite(team.id) : [];
      const stored = current.find(({ id }) => id === channel.id) ?? channel;
      return window.teams.updateChannel(team.id, channel.id, {
        ...("name" in changed && { name }),
        ...("topic" in changed && { topic: topic || null }),
        ...(changesPermissions && {
          permissionOverwrites: replayField(
            edit.steps,
            "permissionOverwrites",
            replayOverwriteEdit,
            stored.permissionOverwrites,
          ),
        }),
      });
    }
    try {
      await teamChannels.write({
        turn: channel.id,
        only: team.id,
        send,
        commit: (channels, saved) => upsertTeamChannel(channels, saved),
      });
    } catch (failure) {
      throw wordSaveFailure(failure, msg("Failed to update channel"));
    }
    toast.success(t("Channel updated"));
  }

  const deleting = useConfirmedAction<Channel>({
    async run({ id }) {
      const isSameAccount = watchAccount();
      setError(null);
      await teamChannels.write({
        turn: id,
        only: team.id,
        send: () => window.teams.deleteChannel(team.id, id),
        commit: (channels) => removeTeamChannel(channels, id),
      });
      if (isSameAccount()) {
        editor.dialog.onClose();
        toast.success(t("Channel deleted"));
      }
    },
    failureMessage(failure) {
      const message = resolveErrorMessage(failure, "Failed to delete channel");
      setError(message);
      return message;
    },
  });
  const askToDelete = (channel: Channel) => (canDeleteChannel(channel) ? () => deleting.ask(channel) : undefined);

  return {
    error,
    editor,
    handleUpdate,
    /** Undefined if the channel can't be deleted. */
    askToDelete,
    openCreate: creating.openCreateChannel,
    menuItems: (channel: Channel) =>
      buildChannelContextMenuItems(!canDeleteChannel(channel), {
        onEdit: () => editor.show(channel),
        onDelete: askToDelete(channel),
      }),
    overlays: (
      <>
        <TeamChannelSidebarOverlays actions={creating} />
        <ConfirmDialog
          {...deleting.dialog}
          title={t("Delete channel?")}
          message={t("Delete #{{name}}? Messages in this channel cannot be recovered.", {
            name: deleting.subject?.name ?? "",
          })}
          tone="danger"
          confirmLabel={t("Delete")}
        />
      </>
    ),
  };
}

/** All channels, sorted by position. A move appears at once and is sent after earlier moves. */
export function useTeamSettingsChannelOrder() {
  const { toast } = useToast();
  const { team, channels } = useTeamPage();
  const orderedChannels = useMemo(() => channels.toSorted((a, b) => a.position - b.position), [channels]);
  const failedMoves = useRef(0);

  async function handleReorder(fromIndex: number, toIndex: number): Promise<void> {
    const updates = buildChannelReorderUpdates(orderedChannels, fromIndex, toIndex);
    if (updates.length === 0) {
      return;
    }
    const failedBefore = failedMoves.current;
    async function send() {
      // Skip this move if an earlier one has failed, because its positions depend on it.
      if (failedMoves.current !== failedBefore) {
        return [];
      }
      try {
        await sendInTurn(updates, ({ channelId, position }) =>
          window.teams.updateChannel(team.id, channelId, { position }),
        );
      } catch (failure) {
        failedMoves.current += 1;
        throw failure;
      }
      return updates;
    }
    try {
      await teamChannels.write({
        turn: `channel-order:${team.id}`,
        only: team.id,
        show: (list) => applyTeamChannelReorder(list, updates),
        send,
        commit: (list, sent) => applyTeamChannelReorder(list, sent),
      });
    } catch (failure) {
      toast.error(resolveErrorMessage(failure, "Failed to reorder channels"));
    }
  }
  return { orderedChannels, handleReorder };
}
