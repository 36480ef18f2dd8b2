import type { ApprovalRequest, ApprovalRequestPatch } from "@shared/company/approvals";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { ModalShell, type ModalShellProps } from "../../kit/dialog/modal-shell";
import { FormAlert } from "../../kit/fields/form-alert";
import { useForm } from "../../kit/fields/use-form";
import type { CompanyDirectory } from "../directory";
import { ApprovalFields, checkApprovalDraft, toApprovalFormErrors } from "./fields";
import { type ApprovalDraft, buildApprovalUpdatePayload } from "./rules";
import "../../kit/form-dialog/form-dialog.css";

interface EditApprovalDialogProps extends Pick<ModalShellProps, "open" | "onClose" | "onExited"> {
  request: ApprovalRequest;
  directory: CompanyDirectory;
  onSave: (body: ApprovalRequestPatch) => Promise<unknown>;
}

export function EditApprovalDialog({ request, directory, onSave, ...dialog }: EditApprovalDialogProps) {
  const { t } = useTranslation();
  const form = useForm<ApprovalDraft, unknown>({
    open: dialog.open,
    initial: { title: request.title, description: request.description ?? "", approverUserIds: request.approverUserIds },
    check: checkApprovalDraft,
    submit: (_, { changed }) => onSave(buildApprovalUpdatePayload(changed)),
    placeErrors: toApprovalFormErrors,
    written: ["title", "description"],
    onDone: () => dialog.onClose(),
  });
  const { changed, isDirty } = form;

  return (
    <ModalShell
      {...dialog}
      title={t("Edit request")}
      isDirty={isDirty}
      onSubmit={() => isDirty && void form.submit()}
      banner={form.error && <FormAlert variant="error" message={form.error} />}
      footer={
        <>
          {changed.approverUserIds && (
            <span className="form-dialog__hint">{t("Changing approvers restarts the chain from step 1.")}</span>
          )}
          <Button variant="ghost" onClick={dialog.onClose}>
            {t("Cancel")}
          </Button>
          <Button type="submit" variant="primary" disabled={!isDirty} loading={form.isSaving}>
            {t("Save changes")}
          </Button>
        </>
      }
    >
      <ApprovalFields
        draft={form.values}
        errors={form.errors}
        onChange={form.set}
        isSaving={form.isSaving}
        directory={directory}
        requesterUserId={request.requesterUserId}
      />
    </ModalShell>
  );
}
