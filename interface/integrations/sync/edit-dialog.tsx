import { useEffect, useEffectEvent, useState } from "react";
import { resolveErrorMessage } from "../../base/error-messages";
import { useTranslation } from "../../base/i18n";
import { watchAccount } from "../../data/write-queue";
import { Button } from "../../kit/button";
import { ModalShell } from "../../kit/dialog/modal-shell";
import { useStillShown } from "../../kit/dialog/use-still-shown";
import { FormAlert } from "../../kit/fields/form-alert";
import { createSubmitLock } from "../../kit/fields/submit-lock";
import { useToast } from "../../kit/toasts/toast-provider";
import { MappingEditor } from "./mapping/mapping-editor";
import { RulesForm } from "./rules-form";
import type { SyncBinding, SyncRules, SyncTool } from "./tool";
import { reloadIfOutdated, updateBinding } from "./use-binding-actions";
import { useMappingDraft } from "./use-mapping-draft";

interface EditBindingDialogProps {
  tool: SyncTool;
  teamId: string | null;
  /** The current binding. Its values are only read when the dialog opens. */
  binding: SyncBinding;
  open: boolean;
  onClose: () => void;
  onExited: () => void;
}

/** Edits how a binding is synced. Mount it anew for each opening. */
export function EditBindingDialog({ tool, teamId, binding, open, onClose, onExited }: EditBindingDialogProps) {
  const { texts } = tool;
  const { t } = useTranslation();
  const { toast } = useToast();
  const mapping = useMappingDraft(tool, teamId, binding.mapping);
  const [opened] = useState<SyncRules>(binding);
  const [rules, setRules] = useState(opened);
  const [isSaving, setSaving] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const [lock] = useState(createSubmitLock);
  const isStillShown = useStillShown(open);
  const readSource = useEffectEvent(() => mapping.open(binding.sourceId));
  useEffect(() => void readSource(), []);

  async function save() {
    const mapped = mapping.submit();
    if (!mapped || !lock.tryAcquire()) {
      return;
    }
    const isSameAccount = watchAccount();
    const { direction, conflictPolicy, projectId } = rules;
    setSaving(true);
    setError(null);
    try {
      await updateBinding(tool, teamId, binding, {
        mapping: mapped,
        direction,
        conflictPolicy,
        ...(projectId !== opened.projectId && { projectId }),
      });
      if (isSameAccount()) {
        toast.success(t(texts.updated));
        onClose();
      }
    } catch (failure) {
      if (!isSameAccount()) {
        return;
      }
      reloadIfOutdated(tool, teamId, failure);
      if (!isStillShown()) {
        toast.error(resolveErrorMessage(failure, texts.updateFailure));
      } else if (!mapping.showRefusal(failure)) {
        setError(resolveErrorMessage(failure, texts.updateFailure));
      }
    } finally {
      lock.release();
      setSaving(false);
    }
  }

  return (
    <ModalShell
      wide
      open={open}
      title={t("Edit {{name}}", { name: binding.name })}
      isDirty={mapping.draft !== null}
      onClose={onClose}
      onExited={onExited}
      banner={error && <FormAlert variant="error" message={error} />}
      footer={
        <>
          <Button onClick={onClose}>{t("Cancel")}</Button>
          <Button variant="primary" loading={isSaving} disabled={!mapping.draft} onClick={() => void save()}>
            {t("Save changes")}
          </Button>
        </>
      }
    >
      <div className="sync-step">
        <FormAlert
          variant="warning"
          message={binding.lastSyncError === "mapping_invalid" && t(texts.mappingOutdated)}
        />
        <MappingEditor texts={texts} mapping={mapping} disabled={isSaving} />
        <RulesForm tool={tool} teamId={teamId} value={rules} onChange={setRules} lockTarget disabled={isSaving} />
      </div>
    </ModalShell>
  );
}
