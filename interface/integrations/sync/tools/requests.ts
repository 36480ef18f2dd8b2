import type { Unsure } from "@shared/api/operation";
import type { LifeContext } from "@shared/common/life-context";
import type { ConflictSide } from "@shared/integrations/work-tools/work-tool";
import type { z } from "zod";
import { makeOnce } from "../../../data/lost-answers";
import { isSameFormValue } from "../../../kit/fields/forms";
import { editMapping, type MappingModel } from "../mapping/draft";
import type { BindingChange, ConflictPolicy, NewBinding, SyncAccount, SyncBinding, SyncRequests } from "../tool";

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

type ToolConflict<Name extends string> = { linkId: string; taskTitle: string; tarnivex: ConflictSide } & Record<
  Name,
  ConflictSide
>;

/** Rules and mapping in a tool's own form. Each tool has its own name for "the tool wins". */
type ToolFields<Fields, Name extends string, Mapping> = Omit<Fields, "conflictPolicy" | "mapping"> & {
  conflictPolicy?: Exclude<ConflictPolicy, "tool_wins"> | `${Name}_wins`;
  mapping?: Mapping;
};

interface ToolBridge<Name extends string, Connection, Binding, Source, Mapping, Conflict>
  extends Pick<SyncRequests, "cancelConnect" | "disconnect" | "deleteBinding"> {
  getStatus: (teamId: string | null) => Promise<{ connection: Connection | null }>;
  connect: (teamId: string | null) => Promise<Connection>;
  listBindings: (teamId: string | null) => Promise<{ bindings: readonly Binding[] }>;
  createBinding: (
    teamId: string | null,
    binding: ToolFields<NewBinding["rules"], Name, Mapping> & Source & { mapping: Mapping },
  ) => Promise<Unsure<Binding>>;
  updateBinding: (
    teamId: string | null,
    bindingId: string,
    change: ToolFields<BindingChange, Name, Mapping>,
  ) => Promise<Binding>;
  listConflicts: (teamId: string | null, bindingId: string) => Promise<{ conflicts: readonly Conflict[] }>;
}

interface ToolNames<Name extends string, Connection, Binding, Source, Mapping, Conflict> {
  name: Name;
  bridge: () => ToolBridge<Name, Connection, Binding, Source, Mapping, Conflict>;
  mapping: z.ZodType<Mapping>;
  accountName: (connection: Connection) => string;
  sourceId: (binding: Binding) => string;
  /** The fields that identify the source of a new binding. */
  toSource: (source: NewBinding["source"]) => Source;
  conflictUrl: (conflict: Conflict) => string;
}

const OWN_POLICIES = ["newest_wins", "tarnivex_wins", "ask"] as const;

const toPolicy = (policy: string): ConflictPolicy => OWN_POLICIES.find((own) => own === policy) ?? "tool_wins";

/** The requests in which the tools only differ by the names of their fields. */
export function toolRequests<
  Name extends string,
  Connection extends Omit<SyncAccount, "name">,
  Binding extends ToolBinding,
  Source,
  Mapping,
  Conflict extends ToolConflict<Name>,
>(tool: ToolNames<Name, Connection, Binding, Source, Mapping, Conflict>) {
  const { name, bridge } = tool;

  const toAccount = (connection: Connection): SyncAccount => ({ ...connection, name: tool.accountName(connection) });
  const toBinding = (binding: Binding): SyncBinding => ({
    ...binding,
    sourceId: tool.sourceId(binding),
    conflictPolicy: toPolicy(binding.conflictPolicy),
  });
  const toToolFields = <Fields extends BindingChange>({ conflictPolicy, mapping, ...fields }: Fields) => ({
    ...fields,
    ...(conflictPolicy && {
      conflictPolicy: conflictPolicy === "tool_wins" ? (`${name}_wins` as const) : conflictPolicy,
    }),
    ...(mapping !== undefined && { mapping: tool.mapping.parse(mapping) }),
  });

  return {
    cancelConnect: () => bridge().cancelConnect(),
    disconnect: (teamId: string | null) => bridge().disconnect(teamId),
    deleteBinding: (teamId: string | null, bindingId: string) => bridge().deleteBinding(teamId, bindingId),
    async getAccount(teamId: string | null) {
      const { connection } = await bridge().getStatus(teamId);
      return connection && toAccount(connection);
    },
    connect: async (teamId: string | null) => toAccount(await bridge().connect(teamId)),
    listBindings: async (teamId: string | null) => (await bridge().listBindings(teamId)).bindings.map(toBinding),
    async createBinding(teamId: string | null, { source, rules, mapping }: NewBinding) {
      const request = { ...toToolFields(rules), ...tool.toSource(source), mapping: tool.mapping.parse(mapping) };
      const made = await makeOnce({
        key: JSON.stringify([name, teamId, request]),
        known: [],
        send: () => bridge().createBinding(teamId, request),
        findMade: async () =>
          (await bridge().listBindings(teamId)).bindings.find((binding) =>
            isSameFormValue({ ...binding, ...request }, binding),
          ),
      });
      return toBinding(made);
    },
    updateBinding: async (teamId: string | null, bindingId: string, change: BindingChange) =>
      toBinding(await bridge().updateBinding(teamId, bindingId, toToolFields(change))),
    async listConflicts(teamId: string | null, bindingId: string) {
      const { conflicts } = await bridge().listConflicts(teamId, bindingId);
      return conflicts.map((conflict) => ({
        linkId: conflict.linkId,
        taskTitle: conflict.taskTitle,
        url: tool.conflictUrl(conflict),
        theirs: conflict[name],
        ours: conflict.tarnivex,
      }));
    },
  };
}

/** Edits the stored mapping, or the suggested one if there is none. */
export const openMapping =
  <Schema, Mapping, Draft>(model: MappingModel<Schema, Mapping, Draft>, schema: Schema, suggested: Mapping | null) =>
  (stored?: unknown) =>
    editMapping(model, schema, model.toDraft(stored === undefined ? suggested : model.record.parse(stored), schema));
