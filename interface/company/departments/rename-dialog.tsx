import type { Team } from "@shared/teams/teams";
import { useTranslation } from "../../base/i18n";
import { useTeams } from "../../core/teams/context";
import { Button, FormAlert, FormField, ModalShell, useForm } from "../../kit";
import type { ModalShellProps } from "../../kit/dialog/modal-shell";
import { useCompany } from "../use-company";
import "../../kit/form-dialog/form-dialog.css";

interface RenameDepartmentDialogProps extends Pick<ModalShellProps, "open" | "onClose" | "onExited"> {
  department: Pick<Team, "id" | "name">;
}

export function RenameDepartmentDialog({ department, ...dialog }: RenameDepartmentDialogProps) {
  const { t } = useTranslation();
  const company = useCompany();
  const teams = useTeams();
  const form = useForm({
    open: dialog.open,
    initial: { name: department.name },
    async submit({ name }) {
      await window.teams.update(department.id, { name: name.trim() });
      void company.refresh({ force: true });
      void teams.refresh({ force: true });
    },
    failureMessage: "Couldn't rename the department. Try again.",
    onDone: () => dialog.onClose(),
  });
  const isEmpty = form.values.name.trim() === "";
  const hint = isEmpty ? t("Enter a department name to save.") : !form.isDirty && t("Change the name to save.");

  return (
    <ModalShell
      {...dialog}
      title={t("Rename department")}
      isDirty={form.isDirty}
      onSubmit={() => hint || void form.submit()}
      footer={
        <>
          {hint && <span className="form-dialog__hint">{hint}</span>}
          <Button onClick={dialog.onClose}>{t("Cancel")}</Button>
          <Button type="submit" variant="primary" disabled={isEmpty} loading={form.isSaving}>
            {t("Save changes")}
          </Button>
        </>
      }
    >
      <FormAlert variant="error" message={form.error} />
      <FormField label={t("Name")} required error={form.errors.name}>
        <input className="ui-input" required maxLength={80} {...form.text("name")} />
      </FormField>
    </ModalShell>
  );
}
