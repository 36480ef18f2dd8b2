import type { Unsure } from "@shared/api/operation";
import type { LifeContext } from "@shared/common/life-context";
import type { ConflictSide } from "@shared/integrations/work-tools/work-tool";
import type { ComponentType } from "react";
import type { SyncData } from "./data";
import type { MappingDraft } from "./mapping/draft";
import type { SyncTexts } from "./texts";

/** The common form of all work tools' records. `tools/` converts each tool's own records into these. */
export interface SyncAccount {
  name: string;
  health: "active" | "reauth_required";
  /** Only set for a team's account. */
  connectedBy?: { username: string } | null;
}

/** If both sides have changed: "tool_wins" keeps the other tool's version, "tarnivex_wins" the task. */
export type ConflictPolicy = "newest_wins" | "tool_wins" | "tarnivex_wins" | "ask";

export interface SyncRules {
  lifeContext: LifeContext;
  direction: "import_only" | "two_way";
  conflictPolicy: ConflictPolicy;
  projectId: string | null;
}

/** A database, board or project whose items are synced with tasks. */
export interface SyncBinding extends SyncRules {
  id: string;
  name: string;
  sourceId: string;
  syncEnabled: boolean;
  linkedCount: number;
  conflictCount: number;
  lastFullSyncAt: string | null;
  lastSyncError: string | null;
  /** Its type depends on the tool. */
  mapping: unknown;
}

export interface SyncSource {
  id: string;
  name: string;
  /** True if it is already synced. */
  bound: boolean;
  /** Only set for tools with workspaces. */
  workspaceId?: string;
}

export interface Page<Item> {
  items: readonly Item[];
  nextCursor: string | null;
}

export interface NewBinding {
  source: SyncSource;
  rules: Omit<SyncRules, "lifeContext"> & { lifeContext?: LifeContext };
  mapping: unknown;
}

export type BindingChange = Partial<
  Pick<SyncBinding, "projectId" | "syncEnabled" | "direction" | "conflictPolicy" | "mapping">
>;

interface SampleRow {
  id: string;
  title: string;
  done: boolean | null;
  dueDate: string | null;
  priority: string | null;
  category: string | null;
  alreadyLinked: boolean;
}

export interface ImportPreview {
  wouldImport: number;
  alreadyLinked: number;
  skipped: number;
  /** The reason, translated. */
  skippedNote: string | null;
  unmatchedCategories: readonly string[];
  truncated: boolean;
  limit: number;
  sample: readonly SampleRow[];
}

export interface ImportResult {
  importedCount: number;
  skippedCount: number;
  truncated: boolean;
}

export interface SyncResult {
  created: number;
  updated: number;
  archived: number;
  conflicts: number;
  truncated: boolean;
}

export interface SyncConflict {
  linkId: string;
  taskTitle: string;
  /** The address of the item in the other tool. */
  url: string;
  theirs: ConflictSide;
  ours: ConflictSide;
}

/** Without a team, all requests concern the user's own account. */
export interface SyncRequests {
  getAccount: (teamId: string | null) => Promise<SyncAccount | null>;
  connect: (teamId: string | null) => Promise<SyncAccount>;
  cancelConnect: () => Promise<unknown>;
  disconnect: (teamId: string | null) => Promise<unknown>;
  /** Only defined for tools with workspaces. */
  listWorkspaces?: (teamId: string | null) => Promise<Page<{ id: string; name: string }>>;
  listSources: (teamId: string | null, place: { cursor?: string; workspaceId?: string }) => Promise<Page<SyncSource>>;
  /**
   * Loads a source. The result starts editing a stored mapping or, without one, the mapping that the service suggests.
   */
  openSource: (teamId: string | null, sourceId: string) => Promise<(stored?: unknown) => MappingDraft>;
  listBindings: (teamId: string | null) => Promise<readonly SyncBinding[]>;
  createBinding: (teamId: string | null, binding: NewBinding) => Promise<SyncBinding>;
  updateBinding: (teamId: string | null, bindingId: string, change: BindingChange) => Promise<SyncBinding>;
  deleteBinding: (teamId: string | null, bindingId: string) => Promise<unknown>;
  previewImport: (teamId: string | null, bindingId: string, includeCompleted: boolean) => Promise<ImportPreview>;
  runImport: (teamId: string | null, bindingId: string, includeCompleted: boolean) => Promise<ImportResult>;
  syncNow: (teamId: string | null, bindingId: string) => Promise<SyncResult>;
  listConflicts: (teamId: string | null, bindingId: string) => Promise<readonly SyncConflict[]>;
  resolveConflict: (
    teamId: string | null,
    conflict: { bindingId: string; linkId: string; keeps: "tool" | "tarnivex" },
  ) => Promise<Unsure<{ outcome: "applied" | "queued" }>>;
}

export interface SyncTool {
  /** Used in the address and as a prefix of error codes. */
  id: "notion" | "trello" | "asana";
  /** The tool's name. */
  service: string;
  Icon: ComponentType<{ size?: number; className?: string }>;
  texts: SyncTexts;
  /** The limit for one user or team. */
  bindingMax: number;
  /** The most items that one import reads. */
  importMax: number;
  /** Whether the user can choose to import completed items. */
  asksForCompleted?: boolean;
  requests: SyncRequests;
  data: SyncData;
}

type FailureKind =
  | "BINDING_NOT_FOUND"
  | "CONFLICT_NOT_FOUND"
  | "NOT_CONNECTED"
  | "REAUTH_REQUIRED"
  | "MAPPING_INVALID"
  | "BINDING_LIMIT_REACHED";

export const isFailure = ({ id }: SyncTool, code: string, ...kinds: FailureKind[]): boolean =>
  kinds.some((kind) => code === `${id.toUpperCase()}_${kind}`);
