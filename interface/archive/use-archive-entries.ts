import type { LifeContext } from "@shared/common/life-context";
import { useCallback, useEffect, useRef, useState } from "react";
import { useLatest } from "../base/use-latest";
import { onTasksDataChanged } from "../data/data-events";
import { useLifeContext } from "../data/life-context";
import { useReadPace } from "../data/read-pace";
import { useSyncInvalidation } from "../data/use-sync-invalidation";
import { type ArchiveEntry, type ArchiveLoad, archiveEntryKey, mergeArchiveLoadResults } from "./entries";
import { ARCHIVE_KINDS } from "./kinds";
import { ARCHIVE_SOURCES } from "./sources";

export type ArchiveAction = "restore" | "remove";
export type Archive = ReturnType<typeof useArchiveEntries>;

const NOTHING: ArchiveLoad = { entries: [], expired: [], hasFailed: false };
const RELOAD_REST_MS = 2000;

/** The archive of the active life context. After an error, its actions reload the list and reject. */
export function useArchiveEntries() {
  const { context } = useLifeContext();
  const latestContext = useLatest(context);
  const [loaded, setLoaded] = useState<{ context: LifeContext; load: ArchiveLoad } | null>(null);
  const [busyKeys, setBusyKeys] = useState<ReadonlyMap<string, ArchiveAction>>(new Map());
  const loads = useRef({ begun: 0, shown: 0 });
  /** Remembers what was removed, so that a second attempt after an error counts it too. */
  const [removedKeys] = useState(() => new Set<string>());

  const load = useCallback(async (context: LifeContext) => {
    const own = ++loads.current.begun;
    const results = await Promise.allSettled(ARCHIVE_KINDS.map((kind) => ARCHIVE_SOURCES[kind].load(context)));
    if (own > loads.current.shown) {
      loads.current.shown = own;
      setLoaded({ context, load: mergeArchiveLoadResults(results) });
    }
  }, []);

  useEffect(() => void load(context), [load, context]);
  // A task that was restored elsewhere has to disappear.
  const reload = useReadPace(() => load(context));
  useSyncInvalidation((_, change) => reload(change?.origin, RELOAD_REST_MS), onTasksDataChanged, {
    shouldHandle: (change) =>
      Boolean(change?.origin) && !change?.teamId && (change?.lifeContext ?? context) === context,
  });

  /** Another device may have restored some of them since the list was loaded. */
  async function stillArchived(targets: readonly ArchiveEntry[]) {
    const kinds = [...new Set(targets.map(({ kind }) => kind))];
    const archived = await Promise.all(kinds.map((kind) => ARCHIVE_SOURCES[kind].load(context)));
    const keys = new Set(archived.flat().map(archiveEntryKey));
    return targets.filter((target) => keys.has(archiveEntryKey(target)));
  }

  const run = (action: ArchiveAction) => async (targets: readonly ArchiveEntry[]) => {
    const keys = new Set(targets.map(archiveEntryKey));
    setBusyKeys((busy) => new Map([...busy, ...[...keys].map((key) => [key, action] as const)]));
    try {
      for (const target of action === "remove" ? await stillArchived(targets) : targets) {
        await ARCHIVE_SOURCES[target.kind][action](target.id);
        if (action === "remove") {
          removedKeys.add(archiveEntryKey(target));
        }
      }
    } finally {
      for (const kind of new Set(targets.map(({ kind }) => kind))) {
        ARCHIVE_SOURCES[kind].notify(context);
      }
      // Keep the rows disabled until the list is reloaded, so that nothing is done twice.
      await load(latestContext.current);
      setBusyKeys((busy) => new Map([...busy].filter(([key]) => !keys.has(key))));
    }
  };

  const remove = run("remove");
  const current = loaded?.context === context ? loaded.load : null;
  return {
    ...(current ?? NOTHING),
    isLoading: !current,
    busyKeys,
    reload: () => load(context),
    restore: run("restore"),
    /** Resolves to the targets that were deleted. Those that another device has restored stay. */
    async remove(targets: readonly ArchiveEntry[]) {
      await remove(targets);
      return targets.filter((target) => removedKeys.has(archiveEntryKey(target)));
    },
  };
}
