import type { LifeContext } from "@shared/common/life-context";
import type { CreateTemplateRequest } from "@shared/productivity/templates";
import { useTranslation } from "../../../base/i18n";
import { useForm } from "../../../kit/fields/use-form";
import { PersonalComposeDescription, PersonalComposeTitle } from "../../../kit/form-dialog/compose-fields";
import { PersonalFormDialog } from "../../../kit/form-dialog/personal-form-dialog";
import { createTemplate } from "./store";

interface SaveTemplateDialogProps extends Pick<CreateTemplateRequest, "kind" | "payload"> {
  open: boolean;
  defaultTitle: string;
  defaultDescription?: string | null;
  lifeContext: LifeContext;
  sourceEntityId?: string;
  /** Saves the template in this team's library, visible only to the user. */
  teamId?: string | null;
  onClose: () => void;
  onSaved?: () => void;
}

export function SaveTemplateDialog({
  open,
  defaultTitle,
  defaultDescription,
  lifeContext,
  teamId,
  onClose,
  onSaved,
  kind,
  payload,
  sourceEntityId,
}: SaveTemplateDialogProps) {
  const { t } = useTranslation();
  const form = useForm({
    open,
    initial: { title: defaultTitle, description: defaultDescription ?? "" },
    check: ({ title }) => ({ title: !title.trim() && t("Enter a template title.") }),
    async submit({ title, description }) {
      const template = { kind, title: title.trim(), description: description.trim() || null, payload, sourceEntityId };
      await createTemplate(
        { lifeContext, teamId },
        teamId ? { ...template, visibility: "private", sharedWithUserIds: [] } : template,
      );
      onSaved?.();
    },
    failureMessage: "Could not save template",
    written: ["title", "description"],
    onDone: () => onClose(),
  });

  return (
    <PersonalFormDialog
      {...form.dialog}
      open={open}
      title={t("Save as template")}
      submitLabel={t("Save template")}
      loadingLabel={t("Saving…")}
      error={form.firstError}
      onClose={() => form.isSaving || onClose()}
    >
      <PersonalComposeTitle id="save-template-title" placeholder={t("Template name")} {...form.text("title")} />
      <PersonalComposeDescription id="save-template-description" {...form.text("description")} />
    </PersonalFormDialog>
  );
}
