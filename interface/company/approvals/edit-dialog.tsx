import type { ApprovalRequest, ApprovalRequestPatch } from "@shared/company/approvals";
import { useState } from "react";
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
  // The request as it was when the dialog opened. Compared with a newer one, an unchanged chain would look edited, and
  // sending it would delete its decisions.
  const [opened, setOpened] = useState({ open: dialog.open, request });
  if (opened.open !== dialog.open) {
    setOpened({ open: dialog.open, request: dialog.open ? request : opened.request });
  }
  const changesOf = (draft: ApprovalDraft) => buildApprovalUpdatePayload(opened.request, draft);
  const form = useForm<ApprovalDraft, unknown>({
    open: dialog.open,
    initial: { title: request.title, description: request.description ?? "", approverUserIds: request.approverUserIds },
    check: checkApprovalDraft,
    submit: (draft) => onSave(changesOf(draft)),
    placeErrors: toApprovalFormErrors,
    written: ["title", "description"],
    onDone: () => dialog.onClose(),
  });
  const changes = changesOf(form.values);
  const isDirty = Object.keys(changes).length > 0;

  return (
    <ModalShell
      {...dialog}
      title={t("Edit request")}
      isDirty={isDirty}
      onSubmit={() => isDirty && void form.submit()}
      banner={form.error && <FormAlert variant="error" message={form.error} />}
      footer={
        <>
          {changes.approverUserIds && (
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
