import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { useRef, useState } from "react";
import { resolveErrorMessage } from "../../base/error-messages";
import { mapApiErrorToFields } from "../../base/field-errors";
import type { MappingDraft, MappingErrors } from "./mapping/draft";
import { isFailure, type SyncTool } from "./tool";
import { reloadIfOutdated } from "./use-binding-actions";

interface MappingState {
  sourceId: string | null;
  draft: MappingDraft | null;
  errors: MappingErrors;
  isLoading: boolean;
  loadError: string | null;
}

const NOTHING: MappingState = { sourceId: null, draft: null, errors: {}, isLoading: false, loadError: null };

/**
 * The mapping of a source. `stored` is an existing binding's mapping, which is used instead of the service's
 * suggestion.
 */
export function useMappingDraft(tool: SyncTool, teamId: string | null, stored?: unknown) {
  const [state, setState] = useState(NOTHING);
  const latestLoad = useRef(0);
  const { sourceId, draft, isLoading, loadError } = state;

  async function load(wantedId: string): Promise<void> {
    latestLoad.current += 1;
    const load = latestLoad.current;
    // Ignore answers for a source that is no longer selected.
    const settle = (outcome: Partial<MappingState>) =>
      load === latestLoad.current && setState({ ...NOTHING, sourceId: wantedId, ...outcome });
    settle({ isLoading: true });
    try {
      const open = await tool.requests.openSource(teamId, wantedId);
      settle({ draft: open(stored) });
    } catch (failure) {
      reloadIfOutdated(tool, teamId, failure);
      settle({ loadError: resolveErrorMessage(failure, tool.texts.mappingFailure) });
    }
  }

  return {
    ...state,
    change: (next: MappingDraft) => setState((current) => ({ ...current, draft: next, errors: {} })),
    /** Selecting the same source again keeps the edits. */
    open: (wantedId: string) => (sourceId === wantedId && (draft || isLoading) ? undefined : void load(wantedId)),
    retry: loadError !== null && sourceId !== null ? () => void load(sourceId) : undefined,
    /** Returns the mapping, or shows its errors and returns null. */
    submit(): unknown {
      const errors = draft?.validate() ?? {};
      setState({ ...state, errors });
      return draft && Object.keys(errors).length === 0 ? draft.toMapping() : null;
    },
    /** Shows errors that concern the mapping. Returns false for others, which the caller has to show. */
    showRefusal(failure: unknown): boolean {
      const isOwn = isFailure(tool, normalizeAuthIpcError(failure).code, "MAPPING_INVALID");
      if (isOwn) {
        setState((current) => ({ ...current, errors: current.draft?.place(mapApiErrorToFields(failure)) ?? {} }));
      }
      return isOwn;
    },
  };
}

export type MappingEditing = ReturnType<typeof useMappingDraft>;
