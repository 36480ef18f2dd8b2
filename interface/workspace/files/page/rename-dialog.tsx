import {
  didTeamFileRenameChangeExtension,
  TEAM_FILE_RENAME_EXTENSION_WARNING,
  type TeamFile,
} from "@shared/teams/files";
import { useTranslation } from "../../../base/i18n";
import { Button } from "../../../kit/button";
import { ModalShell, type ModalShellProps } from "../../../kit/dialog/modal-shell";
import { FormAlert } from "../../../kit/fields/form-alert";
import { FormField } from "../../../kit/fields/form-field";
import { useForm } from "../../../kit/fields/use-form";
import { useToast } from "../../../kit/toasts/toast-provider";
import { useTeamFiles } from "../data/provider";
import "../../../kit/form-dialog/form-dialog.css";

const NAME_MAX_LENGTH = 255;

interface RenameFileDialogProps extends Pick<ModalShellProps, "onClose" | "onExited"> {
  open?: boolean;
  file: TeamFile;
}

export function RenameFileDialog({ open = true, file, ...dialog }: RenameFileDialogProps) {
  const { t } = useTranslation();
  const { toast } = useToast();
  const { renameFile } = useTeamFiles();
  const form = useForm({
    open,
    initial: { name: file.name },
    check: ({ name }, changed) => ({
      name: name.trim() === "" ? t("Enter a file name.") : !("name" in changed) && t("Enter a different name to save."),
    }),
    async submit({ name }) {
      await renameFile(file, name.trim());
      toast.success(t("File renamed"));
    },
    failureMessage: "Could not rename file",
    onDone: () => dialog.onClose(),
  });
  const name = form.values.name.trim();
  const canSave = name !== "" && form.isDirty;
  const hint = name === "" ? t("Enter a file name to save.") : t("Change the name to save.");

  return (
    <ModalShell
      {...dialog}
      open={open}
      title={t("Rename file")}
      isDirty={form.isDirty}
      onSubmit={() => void form.submit()}
      footer={
        <>
          {!canSave && !form.isSaving && <span className="form-dialog__hint">{hint}</span>}
          <Button onClick={dialog.onClose}>{t("Cancel")}</Button>
          <Button type="submit" variant="primary" disabled={name === ""} loading={form.isSaving}>
            {t("Save changes")}
          </Button>
        </>
      }
    >
      <FormAlert variant="error" message={form.error} />
      <FormField label={t("File name")} required error={form.errors.name}>
        <input className="ui-input" required maxLength={NAME_MAX_LENGTH} {...form.text("name")} />
      </FormField>
      <FormAlert
        variant="warning"
        message={canSave && didTeamFileRenameChangeExtension(file.name, name) && t(TEAM_FILE_RENAME_EXTENSION_WARNING)}
      />
    </ModalShell>
  );
}
