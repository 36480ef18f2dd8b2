import type { LifeContext } from "@shared/common/life-context";
import type { ConflictSide } from "@shared/integrations/work-tools/work-tool";
import type { ComponentType } from "react";
import type { SyncData } from "./data";
import type { MappingDraft } from "./mapping/draft";
import type { SyncTexts } from "./texts";

/** What the screens know of a work tool's records. Each tool's own records become these in `tools/`. */
export interface SyncAccount {
  name: string;
  health: "active" | "reauth_required";
  /** Of a team's account. */
  connectedBy?: { username: string } | null;
}

/** "tool_wins" is the outside tool, "tarnivex_wins" the task. */
export type ConflictPolicy = "newest_wins" | "tool_wins" | "tarnivex_wins" | "ask";

export interface SyncRules {
  lifeContext: LifeContext;
  direction: "import_only" | "two_way";
  conflictPolicy: ConflictPolicy;
  projectId: string | null;
}

/** Something in a tool whose items are kept in step with tasks: a database, a board or a project. */
export interface SyncBinding extends SyncRules {
  id: string;
  name: string;
  sourceId: string;
  syncEnabled: boolean;
  linkedCount: number;
  conflictCount: number;
  lastFullSyncAt: string | null;
  lastSyncError: string | null;
  /** Only its own tool knows what it holds. */
  mapping: unknown;
}

export interface SyncSource {
  id: string;
  name: string;
  /** It has a binding already. */
  bound: boolean;
  /** Where the tool has several. */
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

export interface SampleRow {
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
  /** Why, translated. */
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
  /** Of the item in the tool. */
  url: string;
  theirs: ConflictSide;
  ours: ConflictSide;
}

/** Without a team each of them is about the user's own account. */
export interface SyncRequests {
  getAccount: (teamId: string | null) => Promise<SyncAccount | null>;
  connect: (teamId: string | null) => Promise<SyncAccount>;
  cancelConnect: () => Promise<unknown>;
  disconnect: (teamId: string | null) => Promise<unknown>;
  /** Only where sources lie in workspaces. */
  listWorkspaces?: (teamId: string | null) => Promise<Page<{ id: string; name: string }>>;
  listSources: (teamId: string | null, place: { cursor?: string; workspaceId?: string }) => Promise<Page<SyncSource>>;
  /** Answers how to edit a stored mapping of the source or, without one, what the service suggests. */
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
  ) => Promise<{ outcome: "applied" | "queued" }>;
}

export interface SyncTool {
  /** Its value in the address. Its error codes begin with it. */
  id: "notion" | "trello" | "asana";
  /** Its name. */
  service: string;
  Icon: ComponentType<{ size?: number; className?: string }>;
  texts: SyncTexts;
  /** Of one person or team. */
  bindingMax: number;
  /** So many items are read by one import. */
  importMax: number;
  /** An import can take completed items along. */
  asksForCompleted?: boolean;
  requests: SyncRequests;
  data: SyncData;
}

type FailureKind =
  "BINDING_NOT_FOUND" | "CONFLICT_NOT_FOUND" | "NOT_CONNECTED" | "MAPPING_INVALID" | "BINDING_LIMIT_REACHED";

export const isFailure = ({ id }: SyncTool, code: string, ...kinds: FailureKind[]): boolean =>
  kinds.some((kind) => code === `${id.toUpperCase()}_${kind}`);
