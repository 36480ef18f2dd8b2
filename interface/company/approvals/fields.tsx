import type { FormFieldErrors } from "@shared/errors/form-errors";
import { t, useTranslation } from "../../base/i18n";
import { FormField } from "../../kit/fields/form-field";
import { TextArea } from "../../kit/fields/text-area";
import type { CompanyDirectory } from "../directory";
import { ApproverChainPicker } from "./approver-picker";
import type { ApprovalDraft } from "./rules";

export const checkApprovalDraft = ({ title, approverUserIds }: ApprovalDraft) => ({
  title: title.trim() === "" && t("Enter a title for this request."),
  approverUserIds: approverUserIds.length === 0 && t("Select at least one approver."),
});

/** The service calls an entry of a list "approverUserIds.2". Keeps the first message of each field. */
export function toApprovalFormErrors(errors: FormFieldErrors): FormFieldErrors {
  const kept: Record<string, string> = {};
  for (const [path, message] of Object.entries(errors)) {
    kept[path.replace(/\..*/, "")] ??= message;
  }
  return kept;
}

interface ApprovalFieldsProps {
  draft: ApprovalDraft;
  errors: Partial<Record<keyof ApprovalDraft, string>>;
  onChange: (change: Partial<ApprovalDraft>) => void;
  isSaving: boolean;
  directory: CompanyDirectory;
  requesterUserId: string | undefined;
}

/** The fields that are the same for creating and editing a request. */
export function ApprovalFields({ draft, errors, onChange, isSaving, ...people }: ApprovalFieldsProps) {
  const { t } = useTranslation();
  return (
    <>
      <FormField label={t("Title")} required error={errors.title}>
        <input
          className="ui-input"
          aria-required
          maxLength={200}
          placeholder={t("What needs approval?")}
          readOnly={isSaving}
          value={draft.title}
          onChange={(event) => onChange({ title: event.target.value })}
        />
      </FormField>
      <FormField label={t("Details")} error={errors.description}>
        <TextArea
          className="ui-input"
          rows={4}
          maxLength={5000}
          placeholder={t("Add context for approvers")}
          readOnly={isSaving}
          value={draft.description}
          onChange={(event) => onChange({ description: event.target.value })}
        />
      </FormField>
      <FormField
        label={t("Approvers")}
        hint={t("In order. Each person decides after the one before approves.")}
        error={errors.approverUserIds}
      >
        <ApproverChainPicker
          {...people}
          value={draft.approverUserIds}
          onChange={(approverUserIds) => onChange({ approverUserIds })}
        />
      </FormField>
    </>
  );
}
