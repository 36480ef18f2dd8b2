import { useTranslation } from "../../base/i18n";
import { LOADING_SHOW_DELAY_MS } from "../../base/use-smooth-loading";
import { useDialogSubject } from "../../kit/dialog/use-dialog-subject";
import { AsyncContent } from "../../kit/states/async-content";
import { IntegrationAddRow, IntegrationLinkedGroup } from "../kit/rows";
import { useRemovalQuestion } from "../kit/use-removal-question";
import { BindingRow } from "./binding-row";
import { ConflictsDialog } from "./conflicts-dialog";
import type { useSyncState } from "./data";
import { EditBindingDialog } from "./edit-dialog";
import { BindingsSkeleton, RetryAlert } from "./parts";
import type { SyncBinding, SyncTool } from "./tool";
import { useBindingActions } from "./use-binding-actions";
import { AddSourceDialog } from "./wizard/add-source-dialog";
import "./bindings.css";

interface BindingsProps {
  tool: SyncTool;
  teamId: string | null;
  state: ReturnType<typeof useSyncState>["bindings"];
  canManage: boolean;
  /** Whether the user can add sources and start syncs. */
  canRun: boolean;
  /** Whether the user can resolve conflicts. Everybody can see them. */
  canResolve: boolean;
}

/** The databases, boards or projects of a tool that are synced with tasks. Use it inside an `IntegrationStack`. */
export function Bindings({ tool, teamId, state, canManage, canRun, canResolve }: BindingsProps) {
  const { texts, bindingMax } = tool;
  const { t } = useTranslation();
  const { value: bindings, loadError } = state;
  const actions = useBindingActions(tool, teamId);
  const adding = useDialogSubject<true>();
  const editing = useDialogSubject<SyncBinding>();
  const resolving = useDialogSubject<SyncBinding>();
  const removal = useRemovalQuestion<SyncBinding>({
    run: actions.remove,
    failureMessage: texts.removeFailure,
    copy: ({ name }) => ({
      title: t("Remove {{name}}?", { name }),
      message: t(texts.removeMessage),
      confirmLabel: t("Remove"),
    }),
  });
  const asItIsNow = (chosen: SyncBinding) => bindings.find(({ id }) => id === chosen.id) ?? chosen;
  const isFull = bindings.length >= bindingMax;
  const group = { title: t(texts.heading), label: t(texts.sources) };
  return (
    <>
      <RetryAlert message={loadError} onRetry={state.refresh} />
      <AsyncContent
        loading={state.isLoading}
        label={t(texts.loadingSources)}
        showDelay={LOADING_SHOW_DELAY_MS}
        fallback={<IntegrationLinkedGroup {...group} loading={<BindingsSkeleton />} />}
      >
        <IntegrationLinkedGroup
          {...group}
          isEmpty={bindings.length === 0}
          empty={loadError ? undefined : t(texts.empty)}
          add={
            canManage &&
            !loadError && (
              <IntegrationAddRow
                label={t(texts.add)}
                disabled={!canRun || isFull}
                title={isFull ? t(texts.limit, { max: bindingMax }) : undefined}
                aria-haspopup="dialog"
                onClick={() => adding.show(true)}
              />
            )
          }
        >
          {bindings.length > 0 && (
            <ul className="sync-bindings">
              {bindings.map((binding) => (
                <li key={binding.id}>
                  <BindingRow
                    {...{ tool, binding, canManage, canRun, actions }}
                    onEdit={editing.show}
                    onOpenConflicts={resolving.show}
                    onRemove={removal.ask}
                  />
                </li>
              ))}
            </ul>
          )}
        </IntegrationLinkedGroup>
      </AsyncContent>
      {removal.dialog}
      {adding.subject && <AddSourceDialog key={adding.key} {...adding.dialog} tool={tool} teamId={teamId} />}
      {editing.subject && (
        <EditBindingDialog
          key={editing.key}
          {...editing.dialog}
          tool={tool}
          teamId={teamId}
          binding={asItIsNow(editing.subject)}
        />
      )}
      {resolving.subject && (
        <ConflictsDialog
          key={resolving.key}
          {...resolving.dialog}
          tool={tool}
          teamId={teamId}
          binding={asItIsNow(resolving.subject)}
          canResolve={canResolve}
        />
      )}
    </>
  );
}
