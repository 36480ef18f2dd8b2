import { upsertById } from "@shared/common/upsert";
import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { resolveErrorMessage } from "../../base/error-messages";
import { t } from "../../base/i18n";
import { useToast } from "../../kit/toasts/toast-provider";
import { useRowActions } from "../kit/use-row-actions";
import { syncResultMessage } from "./results";
import { type BindingChange, isFailure, type SyncBinding, type SyncTool } from "./tool";

export const updateBinding = (
  { data, requests }: SyncTool,
  teamId: string | null,
  { id }: SyncBinding,
  change: BindingChange,
) =>
  data.bindings.write({
    turn: id,
    only: { teamId },
    send: () => requests.updateBinding(teamId, id, change),
    commit: upsertById,
  });

/** Reloads what an error says is out of date: the bindings, the account or both. Returns whether the bindings are. */
export function reloadIfOutdated(tool: SyncTool, teamId: string | null, failure: unknown): boolean {
  const { code } = normalizeAuthIpcError(failure);
  const isOutdated = isFailure(tool, code, "BINDING_NOT_FOUND", "CONFLICT_NOT_FOUND", "NOT_CONNECTED");
  if (isOutdated) {
    tool.data.bindings.outdate({ teamId });
  }
  if (isFailure(tool, code, "NOT_CONNECTED", "REAUTH_REQUIRED")) {
    tool.data.accounts.outdate({ teamId });
  }
  return isOutdated;
}

export type BindingActions = ReturnType<typeof useBindingActions>;

export function useBindingActions(tool: SyncTool, teamId: string | null) {
  const { texts, requests, data } = tool;
  const { toast } = useToast();
  const { run, isBusy, errorOf, setError } = useRowActions();

  const tellAt = (id: string, fallback: string) => (failure: unknown) => {
    if (reloadIfOutdated(tool, teamId, failure)) {
      toast.error(resolveErrorMessage(failure));
    } else {
      setError(id, resolveErrorMessage(failure, fallback));
    }
  };

  return {
    isBusy,
    errorOf,

    toggleSync(binding: SyncBinding) {
      const { id, syncEnabled } = binding;
      setError(id, null);
      return run(id, {
        send: () => updateBinding(tool, teamId, binding, { syncEnabled: !syncEnabled }),
        onFailure: tellAt(id, texts.updateFailure),
      });
    },

    syncNow({ id }: SyncBinding) {
      setError(id, null);
      return run(id, {
        send: () => requests.syncNow(teamId, id),
        onDone(result) {
          toast.success(syncResultMessage(tool, result));
          data.bindings.outdate({ teamId });
        },
        onFailure: tellAt(id, texts.syncFailure),
      });
    },

    /** Rejects on errors. */
    remove: ({ id }: SyncBinding) =>
      run(id, {
        send: () =>
          data.bindings.write({
            turn: id,
            only: { teamId },
            send: () => requests.deleteBinding(teamId, id),
            commit: (bindings) => bindings.filter((binding) => binding.id !== id),
          }),
        onDone: () => toast.success(t(texts.removed)),
      }),
  };
}
