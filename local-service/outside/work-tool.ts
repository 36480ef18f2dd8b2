import { dateTime, id } from "@shared/common/fields";
import type { LifeContext } from "@shared/common/life-context";
import type { ErrorCode } from "@shared/errors/codes";
import type { ConflictSide } from "@shared/integrations/work-tools/work-tool";
import { z } from "zod";
import { mayChange, type Row } from "../access";
import { completion, tasks } from "../domains/task-records";
import { Records } from "../records";
import { refuse } from "../refusal";
import type { Caller } from "../routes";
import { inDays } from "../seeds/days";
import type { Service } from "../state";
import type { ToolItem } from "./work-tool-content";

interface Binding {
  id: string;
  lifeContext: LifeContext;
  projectId: string | null;
}

/** Which task stands for which item. */
export const toolLinks = new Records(
  "work-tool-links",
  z.object({ id, bindingId: id, taskId: id, itemId: z.string(), conflictSince: dateTime.nullable() }),
  { missing: "NOT_FOUND" },
);

const dueDate = ({ due }: ToolItem) => (due === undefined ? null : inDays(due));

const sideOf = (item: ToolItem): ConflictSide => ({
  title: item.title,
  status: item.status,
  dueDate: dueDate(item),
  priority: item.priority ?? null,
  category: null,
  editedAt: null,
});

function createTask(service: Service, { owner, team, record }: Row<Binding>, item: ToolItem): string {
  const { title, status, priority = "medium" } = item;
  const { lifeContext, projectId } = record;
  const task = { title, status, priority, dueDate: dueDate(item), lifeContext, projectId, position: 0 };
  return tasks.insert(service, { owner, team }, { ...task, ...completion(owner, "todo", status) }).id;
}

/** What the three work tools do alike, for a team or for the user alone. */
export function workTool<Rec extends Binding, Draft>(
  bindings: Records<Rec, Draft>,
  items: readonly ToolItem[],
  conflictMissing: ErrorCode,
) {
  const linksOf = (service: Service, bindingId: string) =>
    toolLinks.all(service).filter(({ record }) => record.bindingId === bindingId);

  const count = (service: Service, row: Row<Rec>) => {
    const links = linksOf(service, row.record.id);
    const conflictCount = links.filter(({ record }) => record.conflictSince).length;
    bindings.change(service, row, { linkedCount: links.length, conflictCount });
    return { conflicts: conflictCount, unchanged: links.length - conflictCount };
  };

  const bringIn = (service: Service, row: Row<Rec>): string[] => {
    const { owner, team } = row;
    const known = linksOf(service, row.record.id).map(({ record }) => record.itemId);
    const taskIds = items
      .filter((item) => !known.includes(item.id))
      .map((item) => {
        const taskId = createTask(service, row, item);
        toolLinks.insert(service, { owner, team }, { bindingId: row.record.id, taskId, itemId: item.id });
        return taskId;
      });
    bindings.change(service, row, { lastFullSyncAt: new Date().toISOString() });
    return taskIds;
  };

  return {
    bringIn,
    /** Each tool has one board, or whatever it calls it, to be followed. */
    isBound: (call: Caller) => bindings.list({ ...call, query: {} }).length > 0,
    listBindings: (call: Caller) => ({ bindings: bindings.list(call) }),
    updateBinding: bindings.update,
    deleteBinding: bindings.delete,

    preview(call: Caller) {
      const known = linksOf(call.service, bindings.get(call).id).map(({ record }) => record.itemId);
      const sample = items.map((item) => ({
        id: item.id,
        ...sideOf(item),
        done: item.status === "done",
        alreadyLinked: known.includes(item.id),
      }));
      const counts = { wouldImport: items.length - known.length, alreadyLinked: known.length };
      return { ...counts, unmatchedCategories: [], truncated: false, sample };
    },

    runImport(call: Caller) {
      const row = bindings.reach(call, mayChange);
      const taskIds = bringIn(call.service, row);
      count(call.service, row);
      return { importedCount: taskIds.length, skippedCount: items.length - taskIds.length, taskIds, truncated: false };
    },

    syncNow(call: Caller) {
      const row = bindings.reach(call, mayChange);
      const created = bringIn(call.service, row).length;
      const { conflicts, unchanged } = count(call.service, row);
      return {
        created,
        updated: 0,
        archived: 0,
        removed: 0,
        conflicts,
        unchanged: unchanged - created,
        truncated: false,
      };
    },

    /** Of one binding, or of all that the caller has here. */
    conflicts(call: Caller, bindingId?: string) {
      const own = bindings.list({ ...call, query: {} }).filter(({ id }) => !bindingId || id === bindingId);
      return own
        .flatMap((binding) => linksOf(call.service, binding.id))
        .flatMap(({ record: { id: linkId, taskId, itemId, conflictSince, ...link } }) => {
          const task = tasks.find(call.service, taskId)?.record;
          const item = items.find((one) => one.id === itemId);
          if (!conflictSince || !task || !item) {
            return [];
          }
          const { title, status, priority, dueDate: due, updatedAt: editedAt } = task;
          const tarnivex = { title, status, priority, dueDate: due, category: null, editedAt };
          const conflict = { linkId, taskId, taskTitle: title, detectedAt: conflictSince, tarnivex };
          return [{ ...conflict, bindingId: link.bindingId, itemId, theirs: sideOf(item) }];
        });
    },

    /** The tool's version is taken over at once, ours is sent to the tool later. */
    resolveConflict<Resolution extends string>(
      call: Caller & { path: { linkId: string }; body: { resolution: Resolution } },
    ) {
      const { service, user, path, body } = call;
      const link = toolLinks.reach(call, mayChange, path.linkId);
      const { bindingId, conflictSince, taskId, itemId } = link.record;
      const binding = bindings.reach(call, mayChange, bindingId);
      const task = tasks.find(service, taskId);
      const item = items.find((one) => one.id === itemId);
      if (!conflictSince || !task || !item) {
        return refuse(404, conflictMissing);
      }
      const isOurs = body.resolution === "keep_tarnivex";
      if (!isOurs) {
        const { title, status, priority = "medium" } = item;
        const finished = completion(user.id, task.record.status, status);
        tasks.change(service, task, { title, status, priority, dueDate: dueDate(item), ...finished });
      }
      toolLinks.change(service, link, { conflictSince: null });
      count(service, binding);
      const outcome = isOurs ? ("queued" as const) : ("applied" as const);
      return { linkId: path.linkId, resolution: body.resolution, outcome };
    },
  };
}

/** How a new binding begins, beside what its request says. */
export const NEW_BINDING = { lifeContext: "personal", syncEnabled: true, linkedCount: 0, conflictCount: 0 } as const;
