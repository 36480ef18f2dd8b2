import { msg } from "@shared/i18n/msg";
import type { Team } from "@shared/teams/teams";
import { useTranslation } from "../../base/i18n";
import { useTeams } from "../../core/teams/context";
import { Button } from "../../kit/button";
import { ModalShell, type ModalShellProps } from "../../kit/dialog/modal-shell";
import { FormAlert } from "../../kit/fields/form-alert";
import { FormField } from "../../kit/fields/form-field";
import { useForm } from "../../kit/fields/use-form";
import { writeDepartment } from "./write-department";
import "../../kit/form-dialog/form-dialog.css";

const TEXTS = {
  department: {
    title: msg("Rename department"),
    emptyError: msg("Enter a department name."),
    emptyHint: msg("Enter a department name to save."),
    failure: msg("Couldn't rename the department. Try again."),
  },
  company: {
    title: msg("Rename company"),
    emptyError: msg("Enter a company name."),
    emptyHint: msg("Enter a company name to save."),
    failure: msg("Couldn't rename the company. Try again."),
  },
};

interface RenameDepartmentDialogProps extends Pick<ModalShellProps, "open" | "onClose" | "onExited"> {
  department: Pick<Team, "id" | "name">;
  /** For "company", `department` is the company's root team. */
  subject?: keyof typeof TEXTS;
}

export function RenameDepartmentDialog({ department, subject = "department", ...dialog }: RenameDepartmentDialogProps) {
  const { t } = useTranslation();
  const texts = TEXTS[subject];
  const teams = useTeams();
  const form = useForm({
    open: dialog.open,
    initial: { name: department.name },
    check: ({ name }) => ({ name: name.trim() === "" && t(texts.emptyError) }),
    async submit({ name }) {
      await writeDepartment(() => window.teams.update(department.id, { name: name.trim() }));
      void teams.refresh({ force: true });
    },
    failureMessage: texts.failure,
    onDone: () => dialog.onClose(),
  });
  const isEmpty = form.values.name.trim() === "";
  const hint = isEmpty ? t(texts.emptyHint) : !form.isDirty && t("Change the name to save.");

  return (
    <ModalShell
      {...dialog}
      title={t(texts.title)}
      isDirty={form.isDirty}
      onSubmit={() => form.isDirty && void form.submit()}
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
