import { msg } from "@shared/i18n/msg";
import type { ConflictSide } from "@shared/integrations/work-tools/work-tool";
import { TASK_PRIORITY_LABELS, TASK_STATUS_LABELS } from "@shared/productivity/task-labels";
import { useId } from "react";
import { resolveErrorMessage } from "../../base/error-messages";
import { t, useTranslation } from "../../base/i18n";
import { LOADING_SHOW_DELAY_MS } from "../../base/use-smooth-loading";
import { makeOnce } from "../../data/lost-answers";
import { Button } from "../../kit/button";
import { formatMediumDateTime } from "../../kit/dates/format";
import { ModalShell } from "../../kit/dialog/modal-shell";
import { useStillShown } from "../../kit/dialog/use-still-shown";
import { FieldError } from "../../kit/fields/field-error";
import { FormAlert } from "../../kit/fields/form-alert";
import { OutsideLink } from "../../kit/outside-link";
import { RdIcon } from "../../kit/rd-icon";
import { WindowedList } from "../../kit/rows/windowed-list";
import { AsyncContent } from "../../kit/states/async-content";
import { EmptyState } from "../../kit/states/empty-state";
import { useToast } from "../../kit/toasts/toast-provider";
import { useIntegration } from "../kit/resource";
import { useRowActions } from "../kit/use-row-actions";
import { formatItemDate } from "./dates";
import { SimpleRowsSkeleton } from "./parts";
import type { SyncBinding, SyncConflict, SyncTool } from "./tool";
import { reloadIfOutdated } from "./use-binding-actions";
import "./conflicts-dialog.css";

interface ConflictsDialogProps {
  tool: SyncTool;
  teamId: string | null;
  binding: SyncBinding;
  canResolve: boolean;
  open: boolean;
  onClose: () => void;
  onExited: () => void;
}

type Keeps = "tool" | "tarnivex";

const idOf = ({ linkId }: SyncConflict) => linkId;

/** Lists tasks that were changed on both sides, so that the user can choose one version. */
export function ConflictsDialog({ tool, teamId, binding, canResolve, ...dialog }: ConflictsDialogProps) {
  const { texts, data, requests } = tool;
  const { t } = useTranslation();
  const { toast } = useToast();
  const rows = useRowActions();
  const isStillShown = useStillShown(dialog.open);
  const key = { teamId, bindingId: binding.id };
  const {
    value: conflicts,
    isLoading,
    error,
    failed,
  } = useIntegration(data.conflicts, key, {
    forceOnMount: true,
  });

  function resolve({ linkId }: SyncConflict, keeps: Keeps) {
    rows.setError(linkId, null);
    return rows.run(linkId, {
      send: () =>
        data.conflicts.write({
          turn: linkId,
          only: key,
          send: () =>
            makeOnce<{ outcome: "applied" | "queued" }>({
              key: JSON.stringify([linkId, keeps]),
              known: [],
              send: () => requests.resolveConflict(teamId, { bindingId: binding.id, linkId, keeps }),
              async findMade() {
                const left = await requests.listConflicts(teamId, binding.id);
                const isResolved = !left.some((conflict) => conflict.linkId === linkId);
                return isResolved ? { outcome: keeps === "tool" ? "applied" : "queued" } : undefined;
              },
            }),
          commit: (held) => held.filter((conflict) => conflict.linkId !== linkId),
        }),
      onDone({ outcome }) {
        toast.success(outcome === "applied" ? t(texts.keptTool) : t(texts.keptTask));
        data.bindings.outdate({ teamId });
      },
      onFailure(failure) {
        const message = resolveErrorMessage(failure, "Could not resolve this conflict");
        if (reloadIfOutdated(tool, teamId, failure) || !isStillShown()) {
          toast.error(message);
        } else {
          rows.setError(linkId, message);
        }
      },
    });
  }

  return (
    <ModalShell
      {...dialog}
      wide
      title={t("Conflicts in {{name}}", { name: binding.name })}
      footer={
        <Button variant="ghost" onClick={dialog.onClose}>
          {t("Close")}
        </Button>
      }
    >
      <div className="sync-step">
        <p className="sync-step__intro">{t(texts.conflictsIntro)}</p>
        <FormAlert variant="error" message={failed && error} />
        <AsyncContent
          loading={isLoading}
          label={t("Loading conflicts")}
          showDelay={LOADING_SHOW_DELAY_MS}
          fallback={<SimpleRowsSkeleton rows={2} />}
        >
          {conflicts.length === 0 && !failed ? (
            <EmptyState compact icon="check" title={t("No conflicts")} hint={t(texts.noConflicts)} />
          ) : (
            <WindowedList
              label={t("Conflicts")}
              items={conflicts}
              getId={idOf}
              renderItem={(conflict) => (
                <ConflictRow
                  tool={tool}
                  conflict={conflict}
                  disabled={!canResolve || rows.isBusy(conflict.linkId)}
                  error={rows.errorOf(conflict.linkId)}
                  onResolve={(keeps) => resolve(conflict, keeps)}
                />
              )}
            />
          )}
        </AsyncContent>
      </div>
    </ModalShell>
  );
}

const FIELDS: readonly { label: string; read: (side: ConflictSide) => string | null }[] = [
  { label: msg("Title"), read: ({ title }) => title.trim() },
  { label: msg("Status"), read: ({ status }) => status && t(TASK_STATUS_LABELS[status]) },
  { label: msg("Due date"), read: ({ dueDate }) => formatItemDate(dueDate) },
  { label: msg("Priority"), read: ({ priority }) => priority && t(TASK_PRIORITY_LABELS[priority]) },
  { label: msg("Category"), read: ({ category }) => category?.trim() ?? null },
];

interface ConflictRowProps {
  tool: SyncTool;
  conflict: SyncConflict;
  disabled: boolean;
  error: string | null;
  onResolve: (keeps: Keeps) => void;
}

function ConflictRow({ tool, conflict, disabled, error, onResolve }: ConflictRowProps) {
  const { t } = useTranslation();
  const titleId = useId();
  const { taskTitle, url, ours, theirs } = conflict;
  const edited = ({ editedAt }: ConflictSide) =>
    editedAt ? t("Edited {{when}}", { when: formatMediumDateTime(editedAt) }) : t("Edit time unknown");
  return (
    <article className="sync-conflict" aria-labelledby={titleId}>
      <header>
        <b id={titleId}>{taskTitle}</b>
        <OutsideLink href={url}>{t(tool.texts.openItem)}</OutsideLink>
      </header>
      <table>
        <thead>
          <tr>
            <th>
              <span className="sr">{t("Field")}</span>
            </th>
            <th>
              Tarnivex <small>{edited(ours)}</small>
            </th>
            <th>
              {tool.service} <small>{edited(theirs)}</small>
            </th>
          </tr>
        </thead>
        <tbody>
          {FIELDS.map(({ label, read }) => {
            const [own, other] = [read(ours) || t("Not set"), read(theirs) || t("Not set")];
            const differs = own !== other;
            return (
              <tr key={label} data-differs={differs}>
                <th scope="row">
                  {t(label)}
                  {differs && (
                    <>
                      {" "}
                      <RdIcon name="info" size="sm" />
                      <span className="sr">{t("differs")}</span>
                    </>
                  )}
                </th>
                <td>{own}</td>
                <td>{other}</td>
              </tr>
            );
          })}
        </tbody>
      </table>
      <FieldError>{error}</FieldError>
      <footer>
        <Button size="sm" disabled={disabled} onClick={() => onResolve("tarnivex")}>
          {t("Keep Tarnivex")}
        </Button>
        <Button size="sm" disabled={disabled} onClick={() => onResolve("tool")}>
          {t(tool.texts.keepTool)}
        </Button>
      </footer>
    </article>
  );
}
