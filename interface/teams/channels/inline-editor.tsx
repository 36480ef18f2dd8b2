import type { Channel } from "@shared/teams/channels";
import { useEffect, useRef } from "react";
import { useTranslation } from "../../base/i18n";
import { useTeamPage } from "../../core/teams/page-context";
import { Button } from "../../kit/button";
import { ConfirmDialog } from "../../kit/dialog/confirm-dialog";
import { useModalDiscardGuard } from "../../kit/dialog/modal-shell";
import { useGuardedLinks, useRegisterUnsavedChanges } from "../../kit/dialog/unsaved-changes";
import { FormAlert } from "../../kit/fields/form-alert";
import { RdIcon } from "../../kit/rd-icon";
import { SettingsRow, SettingsSetGroup } from "../../kit/settings-rows";
import { ChannelEditorForm } from "../../messaging/channels/editor-form";
import { type ChannelEditorOptions, useChannelEditorForm } from "../../messaging/channels/use-editor-form";

interface ChannelEditorInlineProps extends Pick<ChannelEditorOptions, "onSave"> {
  channel: Channel;
  onBack: () => void;
  onDelete: (() => void) | undefined;
}

export function ChannelEditorInline({ channel, onBack, onSave, onDelete }: ChannelEditorInlineProps) {
  const { t } = useTranslation();
  const { customRoles } = useTeamPage();
  const form = useChannelEditorForm({ channel, onSave, onSaved: onBack });
  const { isDirty, isSaving } = form;
  const leaving = useModalDiscardGuard({ isDirty: isDirty && !isSaving, onClose: onBack });
  useRegisterUnsavedChanges(isDirty);
  useGuardedLinks(isDirty);
  // Gets the focus, because the focused row was replaced by the editor.
  const backRef = useRef<HTMLButtonElement>(null);
  useEffect(() => backRef.current?.focus(), []);
  return (
    <div className="channel-inline">
      <Button ref={backRef} variant="ghost" size="sm" onClick={leaving.requestClose}>
        <RdIcon name="left" size="sm" />
        {t("Channels")}
      </Button>
      <form aria-label={t("Edit #{{name}}", { name: channel.name })} onSubmit={form.handleSubmit}>
        <h2 className="clip">#{channel.name}</h2>
        <FormAlert variant="error" message={form.formError} />
        <ChannelEditorForm form={form} roles={customRoles} />
        <div className="channel-inline__buttons">
          <Button variant="ghost" disabled={isSaving} onClick={leaving.requestClose}>
            {t("Cancel")}
          </Button>
          <Button type="submit" variant="primary" disabled={!isDirty} loading={isSaving} loadingLabel={t("Saving…")}>
            {t("Save changes")}
          </Button>
        </div>
      </form>
      {onDelete && (
        <SettingsSetGroup>
          <SettingsRow title={t("Delete channel")} description={t("Messages in this channel cannot be recovered.")}>
            <Button variant="dangerOutline" size="sm" onClick={onDelete}>
              {t("Delete")}
            </Button>
          </SettingsRow>
        </SettingsSetGroup>
      )}
      <ConfirmDialog
        open={leaving.pendingDiscard}
        title={t("Discard changes?")}
        message={t("Your changes to this channel will be lost.")}
        confirmLabel={t("Discard")}
        tone="danger"
        onConfirm={leaving.confirmDiscard}
        onCancel={leaving.cancelDiscard}
      />
    </div>
  );
}
