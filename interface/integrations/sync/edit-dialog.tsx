import { useEffect, useEffectEvent, useState } from "react";
import { resolveErrorMessage } from "../../base/error-messages";
import { useTranslation } from "../../base/i18n";
import { leavesDoubt } from "../../data/lost-answers";
import { Button } from "../../kit/button";
import { ModalShell } from "../../kit/dialog/modal-shell";
import { FormAlert } from "../../kit/fields/form-alert";
import { changedSince } from "../../kit/fields/forms";
import { createSubmitLock } from "../../kit/fields/submit-lock";
import { useWrite } from "../../kit/use-write";
import { MappingEditor } from "./mapping/mapping-editor";
import { RulesForm } from "./rules-form";
import type { BindingChange, SyncBinding, SyncRules, SyncTool } from "./tool";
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
  const mapping = useMappingDraft(tool, teamId, binding.mapping);
  const [maybeStored, setMaybeStored] = useState<readonly BindingChange[]>([binding]);
  const [rules, setRules] = useState<SyncRules>(binding);
  const [isSaving, setSaving] = useState(false);
  const { run, error } = useWrite(open);
  const [lock] = useState(createSubmitLock);
  const readSource = useEffectEvent(() => mapping.open(binding.sourceId));
  useEffect(() => void readSource(), []);

  async function save() {
    const mapped = mapping.submit();
    if (!mapped || !lock.tryAcquire()) {
      return;
    }
    const { direction, conflictPolicy, projectId } = rules;
    const shown = { mapping: mapped, direction, conflictPolicy, projectId };
    const changed = changedSince(maybeStored, shown);
    setSaving(true);
    // Saving confirms a mapping that had stopped the sync. It is also sent if nothing else is, because the service refuses
    // an empty update.
    const confirms = binding.lastSyncError === "mapping_invalid" || Object.keys(changed).length === 0;
    await run(() => updateBinding(tool, teamId, binding, { ...changed, ...(confirms && { mapping: mapped }) }), {
      done: texts.updated,
      failed(failure) {
        if (leavesDoubt(failure)) {
          setMaybeStored([...maybeStored, shown]);
        }
        reloadIfOutdated(tool, teamId, failure);
        return resolveErrorMessage(failure, texts.updateFailure);
      },
      showFailure: mapping.showRefusal,
      onDone: onClose,
    });
    lock.release();
    setSaving(false);
  }

  return (
    <ModalShell
      wide
      open={open}
      title={t("Edit {{name}}", { name: binding.name })}
      initialFocus="dialog"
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
