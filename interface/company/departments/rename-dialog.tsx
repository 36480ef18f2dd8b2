import type { FormFieldErrors } from "@shared/errors/form-errors";
import type { Team } from "@shared/teams/teams";
import { useState } from "react";
import { generalFormError, mapApiErrorToFields } from "../../base/field-errors";
import { useTranslation } from "../../base/i18n";
import { useTeams } from "../../core/teams/context";
import { Button, FormAlert, FormField, ModalShell } from "../../kit";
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
  const [typed, setTyped] = useState(department.name);
  const [isSaving, setSaving] = useState(false);
  const [errors, setErrors] = useState<FormFieldErrors>({});

  const name = typed.trim();
  const isDirty = name !== department.name.trim();
  const hint = !name ? t("Enter a department name to save.") : !isDirty && t("Change the name to save.");

  async function save() {
    if (hint || isSaving) {
      return;
    }
    setSaving(true);
    setErrors({});
    try {
      await window.teams.update(department.id, { name });
      void company.refresh({ force: true });
      void teams.refresh({ force: true });
      dialog.onClose();
    } catch (failure) {
      setErrors(mapApiErrorToFields(failure, "Couldn't rename the department. Try again."));
    }
    setSaving(false);
  }

  return (
    <ModalShell
      {...dialog}
      title={t("Rename department")}
      isDirty={isDirty}
      onSubmit={() => void save()}
      footer={
        <>
          {hint && <span className="form-dialog__hint">{hint}</span>}
          <Button onClick={dialog.onClose}>{t("Cancel")}</Button>
          <Button type="submit" variant="primary" disabled={!name} loading={isSaving}>
            {t("Save changes")}
          </Button>
        </>
      }
    >
      <FormAlert variant="error" message={generalFormError(errors)} />
      <FormField label={t("Name")} required error={errors.name}>
        <input
          className="ui-input"
          required
          maxLength={80}
          value={typed}
          onChange={(event) => setTyped(event.target.value)}
        />
      </FormField>
    </ModalShell>
  );
}
