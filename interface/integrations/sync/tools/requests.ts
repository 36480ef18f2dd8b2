import type { LifeContext } from "@shared/common/life-context";
import type { z } from "zod";
import { editMapping, type MappingModel } from "../mapping/draft";
import type { ConflictPolicy, SyncBinding, SyncRequests } from "../tool";

/** The fields that all tools' bindings have in common. */
interface ToolBinding {
  id: string;
  name: string;
  lifeContext: LifeContext;
  projectId: string | null;
  syncEnabled: boolean;
  direction: "import_only" | "two_way";
  conflictPolicy: string;
  linkedCount: number;
  conflictCount: number;
  lastFullSyncAt: string | null;
  lastSyncError: string | null;
  mapping: unknown;
}

const OWN_POLICIES = ["newest_wins", "tarnivex_wins", "ask"] as const;

const toPolicy = (policy: string): ConflictPolicy => OWN_POLICIES.find((own) => own === policy) ?? "tool_wins";

export const toSyncBinding = (binding: ToolBinding, sourceId: string): SyncBinding => ({
  id: binding.id,
  name: binding.name,
  sourceId,
  lifeContext: binding.lifeContext,
  projectId: binding.projectId,
  syncEnabled: binding.syncEnabled,
  direction: binding.direction,
  conflictPolicy: toPolicy(binding.conflictPolicy),
  linkedCount: binding.linkedCount,
  conflictCount: binding.conflictCount,
  lastFullSyncAt: binding.lastFullSyncAt,
  lastSyncError: binding.lastSyncError,
  mapping: binding.mapping,
});

/** Converts rules and mapping into a tool's own form, which has its own name for "the tool wins". */
export const toToolFields = <
  Fields extends { conflictPolicy?: ConflictPolicy; mapping?: unknown },
  Own extends string,
  Mapping,
>(
  { conflictPolicy, mapping, ...fields }: Fields,
  ownPolicy: Own,
  record: z.ZodType<Mapping>,
) => ({
  ...fields,
  ...(conflictPolicy && { conflictPolicy: conflictPolicy === "tool_wins" ? ownPolicy : conflictPolicy }),
  ...(mapping !== undefined && { mapping: record.parse(mapping) }),
});

/** Edits the stored mapping, or the suggested one if there is none. */
export const openMapping =
  <Schema, Mapping, Draft>(model: MappingModel<Schema, Mapping, Draft>, schema: Schema, suggested: Mapping | null) =>
  (stored?: unknown) =>
    editMapping(model, schema, model.toDraft(stored === undefined ? suggested : model.record.parse(stored), schema));

interface ToolBridge {
  cancelConnect: SyncRequests["cancelConnect"];
  disconnect: SyncRequests["disconnect"];
  deleteBinding: SyncRequests["deleteBinding"];
}

/** The requests that are the same for all tools. */
export const commonRequests = (bridge: () => ToolBridge) => ({
  cancelConnect: () => bridge().cancelConnect(),
  disconnect: (teamId: string | null) => bridge().disconnect(teamId),
  deleteBinding: (teamId: string | null, bindingId: string) => bridge().deleteBinding(teamId, bindingId),
});
