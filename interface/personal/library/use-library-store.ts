import { isServerUnreachableError } from "@shared/errors/connectivity";
import { msg } from "@shared/i18n/msg";
import { useEffect, useMemo, useState } from "react";
import { resolveErrorMessage } from "../../base/error-messages";
import { useLatest } from "../../base/use-latest";
import { isTeamProductivityScope, type ProductivityScope } from "../../core/teams/productivity-scope";
import { type Resource, useResource } from "../../data/resource";
import { subscribeSessionRecovery } from "../../data/session-buses";
import { watchAccount } from "../../data/write-queue";
import { useStillShown } from "../../kit/dialog/use-still-shown";
import { useToast } from "../../kit/toasts/toast-provider";
import { useWrite } from "../../kit/use-write";
import type { LibraryItem } from "./items";
import { type LibraryKind, libraryWrites } from "./writes";

interface FailedWrite {
  scope: ProductivityScope;
  /** Null if the reason no longer applies. */
  failure: unknown;
  describe: (failure: unknown) => string;
}

/**
 * The shared state of the providers for habits, routines and goals. `scope` must be the same object on every render.
 * `deleteFailure` is English. `writes` only changes with the scope.
 */
export function useLibraryStore<Value, Item extends LibraryItem, Create, Patch extends object>(
  kind: LibraryKind<Value, Item, Create, Patch>,
  scope: ProductivityScope,
  deleteFailure: string,
) {
  const { data, isLoading, error: loadError, isUnavailable } = useResource(kind.resource, scope);
  const shown = useLatest(data);
  const { toast } = useToast();
  const isStillShown = useLatest(useStillShown());
  const { run: report } = useWrite();
  const [failed, setFailed] = useState<FailedWrite | null>(null);
  const [toggling, setToggling] = useState<readonly string[]>([]);

  // Don't go on saying that the device is offline once it is online again. But the change was still not saved.
  useEffect(
    () =>
      subscribeSessionRecovery(() =>
        setFailed((last) => last && { ...last, failure: isServerUnreachableError(last.failure) ? null : last.failure }),
      ),
    [],
  );

  const writes = useMemo(() => {
    const common = libraryWrites(kind, scope);
    /** Stores the error of a write in `error` and rejects. */
    async function noting(write: Promise<unknown>, describe: (failure: unknown) => string) {
      const isSameAccount = watchAccount();
      try {
        await write;
      } catch (failure) {
        if (isSameAccount()) {
          setFailed({ scope, failure, describe });
          if (!isStillShown.current()) {
            toast.error(describe(failure));
          }
        }
        throw failure;
      }
    }
    return {
      ...common,
      shown: () => shown.current,
      refresh: () => reload(kind.resource, scope),
      delete: (id: string) => noting(common.delete(id), (failure) => resolveErrorMessage(failure, deleteFailure)),
      reorder: (fromIndex: number, toIndex: number) =>
        report(() => common.reorder(kind.itemsOf(shown.current), fromIndex, toIndex), {
          failed: msg("Could not save changes."),
        }),
      /** Awaits a tick. Its `key` is in `toggling` meanwhile. Resolves to whether it was saved, and never rejects. */
      async tick(key: string, write: Promise<unknown>, describe: (failure: unknown) => string): Promise<boolean> {
        setFailed(null);
        setToggling((keys) => [...keys, key]);
        const saved = await noting(write, describe).then(
          () => true,
          () => false,
        );
        setToggling((keys) => keys.toSpliced(keys.indexOf(key), 1));
        return saved;
      },
    };
  }, [kind, scope, deleteFailure, shown, toast, isStillShown, report]);

  const error = failed?.scope === scope ? failed.describe(failed.failure) : loadError;
  const state = useMemo(
    () => ({
      scope,
      teamScope: isTeamProductivityScope(scope) ? scope : null,
      isLoading,
      error,
      isUnavailable,
      refresh: writes.refresh,
    }),
    [scope, isLoading, error, isUnavailable, writes],
  );
  return { data, state, writes, toggling: useMemo<ReadonlySet<string>>(() => new Set(toggling), [toggling]) };
}

/** Never rejects, because components that use this key show errors. */
export async function reload<Key extends ProductivityScope, Value>(resource: Resource<Key, Value>, key: NoInfer<Key>) {
  await Promise.allSettled([resource.load(key, { force: true })]);
}
