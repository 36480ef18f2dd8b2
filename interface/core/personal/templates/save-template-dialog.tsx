import type { LifeContext } from "@shared/common/life-context";
import type { CreateTemplateRequest } from "@shared/productivity/templates";
import { useState } from "react";
import { resolveErrorMessage } from "../../../base/error-messages";
import { useTranslation } from "../../../base/i18n";
import {
  normalizeFormString,
  PersonalComposeDescription,
  PersonalComposeTitle,
  PersonalFormDialog,
} from "../../../kit";

interface SaveTemplateDialogProps extends Pick<CreateTemplateRequest, "kind" | "payload"> {
  open: boolean;
  defaultTitle: string;
  defaultDescription?: string | null;
  lifeContext: LifeContext;
  sourceEntityId?: string;
  /** Saves it in this team's library, for the user's eyes only. */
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
  const proposal = { title: defaultTitle, description: defaultDescription ?? "" };
  const [form, setForm] = useState(proposal);
  const [error, setError] = useState<string | null>(null);
  const [isSaving, setIsSaving] = useState(false);

  // Only an opening resets: a change of the source meanwhile must not take away what was typed.
  const [wasOpen, setWasOpen] = useState(open);
  if (open !== wasOpen) {
    setWasOpen(open);
    setError(null);
    if (open) {
      setForm(proposal);
    }
  }

  const [title, description] = [form.title.trim(), form.description.trim()];
  async function save() {
    if (!title) {
      setError(t("Enter a template title."));
      return;
    }
    const template = { kind, title, description: description || null, payload, sourceEntityId };
    setError(null);
    setIsSaving(true);
    try {
      await (teamId
        ? window.templates.createForTeam(teamId, { ...template, visibility: "private", sharedWithUserIds: [] })
        : window.templates.create({ ...template, lifeContext }));
      onSaved?.();
      onClose();
    } catch (failure) {
      setError(resolveErrorMessage(failure, "Could not save template"));
    }
    setIsSaving(false);
  }

  return (
    <PersonalFormDialog
      open={open}
      title={t("Save as template")}
      submitLabel={t("Save template")}
      loadingLabel={t("Saving…")}
      error={error}
      isSaving={isSaving}
      isDirty={title !== normalizeFormString(defaultTitle) || description !== normalizeFormString(defaultDescription)}
      onClose={() => isSaving || onClose()}
      onSubmit={() => void save()}
    >
      <PersonalComposeTitle
        id="save-template-title"
        placeholder={t("Template name")}
        value={form.title}
        onChange={(text) => setForm({ ...form, title: text })}
      />
      <PersonalComposeDescription
        id="save-template-description"
        value={form.description}
        onChange={(text) => setForm({ ...form, description: text })}
      />
    </PersonalFormDialog>
  );
}
