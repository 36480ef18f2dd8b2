import type { TeamCustomRole } from "@shared/teams/roles";
import { useTranslation } from "../../base/i18n";
import { channelKindCreateSubmitLabel } from "../../core/teams/channels/kinds";
import { Tooltip } from "../../kit/floating/tooltip";
import { PersonalFormDialog } from "../../kit/form-dialog/personal-form-dialog";
import { RowMenu } from "../../kit/menus/row-menu";
import { RdIcon } from "../../kit/rd-icon";
import { ChannelEditorForm } from "./editor-form";
import { type ChannelEditorOptions, useChannelEditorForm } from "./use-editor-form";

interface ChannelEditorPanelProps extends Omit<ChannelEditorOptions, "onSaved"> {
  open: boolean;
  roles: readonly TeamCustomRole[];
  onClose: () => void;
  onDelete?: () => void;
}

/** The dialog for editing `channel`. Creates a new one if it is undefined. */
export function ChannelEditorPanel({ roles, onClose, onDelete, ...options }: ChannelEditorPanelProps) {
  const { t } = useTranslation();
  const form = useChannelEditorForm({ ...options, onSaved: onClose });
  const { isNew, values } = form;
  return (
    <PersonalFormDialog
      wide
      open={options.open}
      title={isNew ? t("Create channel") : t("Edit channel")}
      submitLabel={isNew ? channelKindCreateSubmitLabel(values.kind) : t("Save changes")}
      submitLeading={isNew && values.kind === "voice" && <RdIcon name="volume" size="sm" />}
      isSaving={form.isSaving}
      isDirty={form.isDirty}
      error={form.formError}
      headerActions={
        !isNew &&
        onDelete && (
          <Tooltip content={t("Channel actions")}>
            <RowMenu
              label={t("Channel actions")}
              items={[{ id: "delete", label: t("Delete channel"), destructive: true, onSelect: onDelete }]}
            />
          </Tooltip>
        )
      }
      onSubmit={form.handleSubmit}
      onClose={() => form.isSaving || onClose()}
    >
      <ChannelEditorForm form={form} roles={roles} />
    </PersonalFormDialog>
  );
}
