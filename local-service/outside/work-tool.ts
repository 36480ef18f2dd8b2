/*
 * Brings the entries of a work tool into tasks and keeps these up to date. workTool takes what
 * differs between the tools, such as their bindings and a function that reads an item, and returns
 * the operations on them. A binding points to one source, and toolLinks joins its items to tasks.
 * A sync compares each side with its own remembered state, never the two with each other, to find
 * out who has changed something. sync, runImport and resolveConflict end with count, which updates
 * the totals in the binding.
 */
import { isDeepStrictEqual } from "node:util";
import { dateTime, id } from "@shared/common/fields";
import type { LifeContext } from "@shared/common/life-context";
import type { ErrorCode } from "@shared/errors/codes";
import type { Task } from "@shared/productivity/tasks";
import { z } from "zod";
import { mayChange, type Row } from "../access";
import { categories, completion, tasks } from "../domains/task-records";
import { Records } from "../records";
import { refuse } from "../refusal";
import type { Caller } from "../routes";
import type { Service } from "../state";
import { managed } from "./accounts";
import { type Reading, readingSchema, type ToolItem, toolItems } from "./work-tool-items";

interface Binding {
  id: string;
  lifeContext: LifeContext;
  projectId: string | null;
  direction: "import_only" | "two_way";
  /**
   * A plain string, since a tool can have its own name for the policy that favours it, such as
   * trello_wins.
   */
  conflictPolicy: string;
}

/** Which task belongs to which item, and what both contained when they were last in agreement. */
export const toolLinks = new Records(
  "work-tool-links",
  z.object({
    id,
    bindingId: id,
    taskId: id,
    itemId: z.string(),
    conflictSince: dateTime.nullable(),
    item: readingSchema,
    task: readingSchema,
  }),
  { missing: "NOT_FOUND" },
);

interface WorkTool<Rec extends Binding, Draft, Reason extends string> {
  bindings: Records<Rec, Draft>;
  /**
   * Returns the id of the database, board or project, which is compared with the sourceId of
   * items.
   */
  sourceOf: (binding: Rec) => string;
  /**
   * An object holds the item's values, a string is the reason for leaving it out. isRead tells
   * them apart by this alone.
   */
  read: (item: ToolItem, binding: Rec) => Reading | Reason;
  /** The possible reasons for leaving out an item. The preview counts each. */
  reasons: readonly Reason[];
  /** Whether an item that has no task yet is imported. */
  isWanted?: (item: ToolItem) => boolean;
  /**
   * Limits how many items of a source are looked at, linked ones included, and not just how many
   * are new.
   */
  importMax: number;
  bindingMax: number;
  errors: { conflictMissing: ErrorCode; duplicate: ErrorCode; limit: ErrorCode };
}

/** A due date without a time is at midnight. */
const toMoment = (due: string | null) => due && new Date(due.length === 10 ? `${due}T00:00` : due).toISOString();

/**
 * Reduces a task to the fields of a reading, so that its state can be stored and compared in the
 * same form. The category becomes its name, as in a reading.
 */
const sideOfTask = ({ title, status, dueDate, priority, category }: Task): Reading => ({
  title,
  status,
  dueDate,
  priority,
  category: category?.name ?? null,
});

/** What the three work tools have in common. The local service never changes anything in a tool. */
export function workTool<Rec extends Binding, Draft, Reason extends string>(tool: WorkTool<Rec, Draft, Reason>) {
  const { bindings, sourceOf, read, reasons, importMax, isWanted: isUsuallyWanted = () => true } = tool;

  const linksOf = (service: Service, bindingId: string) =>
    toolLinks.all(service).filter(({ record }) => record.bindingId === bindingId);

  // Takes a snapshot of a binding's source and links. With an importMax of 100 and 120 items, it
  // returns the first 100 and sets truncated. linkOf is built at the time of the call, so bringIn
  // looks again instead of using the snapshot of sync.
  function look(service: Service, binding: Rec) {
    const all = toolItems.all(service).filter(({ record }) => record.sourceId === sourceOf(binding));
    const links = linksOf(service, binding.id);
    return {
      items: all.slice(0, importMax).map(({ record }) => record),
      truncated: all.length > importMax,
      links,
      linkOf: new Map(links.map((link) => [link.record.itemId, link])),
    };
  }

  const isRead = (reading: Reading | Reason): reading is Reading => typeof reading === "object";

  /** Categories belong to users, even those of a team's tasks. */
  const findCategory = (service: Service, { owner, record }: Row<Rec>, name: string | null) =>
    categories
      .all(service)
      .find(
        (row) =>
          row.owner === owner &&
          row.record.lifeContext === record.lifeContext &&
          row.record.name.toLowerCase() === name?.toLowerCase(),
      )?.record ?? null;

  /** Returns the fields of a task that come from an item. */
  function toTask(service: Service, row: Row<Rec>, reading: Reading, before?: Task) {
    // A missing priority leaves the task's own, and is medium only for a new task. A missing due
    // date or an unknown category, by contrast, clears the field.
    const { title, status, priority, dueDate } = reading;
    const category = findCategory(service, row, reading.category);
    return {
      title,
      status,
      priority: priority ?? before?.priority ?? "medium",
      dueDate: toMoment(dueDate),
      categoryId: category?.id ?? null,
      category,
      ...completion(row.owner, before?.status ?? "todo", status),
    };
  }

  // Changes to existing tasks are collected, so that they are handed over together with the new
  // tasks in one insertMany.
  type Changed = { row: Row<Task>; changes: object }[];

  // Creates a task and a link for each item that is wanted, readable and not linked yet, and
  // returns the ids of the new tasks.
  function bringIn(service: Service, row: Row<Rec>, isWanted = isUsuallyWanted, changed: Changed = []) {
    const { items, linkOf } = look(service, row.record);
    const { id: bindingId, lifeContext, projectId } = row.record;
    const added = items.flatMap((item) => {
      // Linked items drop out first, so importing twice creates no second task, even if the task
      // of a link is gone.
      const reading = !linkOf.has(item.id) && isWanted(item) && read(item, row.record);
      return reading && isRead(reading) ? [{ item, reading }] : [];
    });
    const drafts = added.map(({ reading }) => ({
      ...toTask(service, row, reading),
      lifeContext,
      projectId,
      position: 0,
    }));
    const created = tasks.insertMany(service, row, drafts, changed);
    toolLinks.insertMany(
      service,
      row,
      created.flatMap((task, index) => {
        // Tasks are matched to items by position, so insertMany has to return them in the order of
        // the drafts. The task's side is taken from the new task and not from the reading, as they
        // can differ: an item without a priority has null on one side and medium on the other.
        const source = added[index];
        return source
          ? [{ bindingId, taskId: task.id, itemId: source.item.id, item: source.reading, task: sideOfTask(task) }]
          : [];
      }),
    );
    return created.map((task) => task.id);
  }

  // Counts the links afresh, so it has to run after they were changed. It returns all open
  // conflicts of the binding, including those from earlier syncs.
  function count(service: Service, row: Row<Rec>, more: object = {}) {
    const links = linksOf(service, row.record.id);
    const conflictCount = links.filter(({ record }) => record.conflictSince).length;
    bindings.change(service, row, { linkedCount: links.length, conflictCount, ...more });
    return conflictCount;
  }

  const justSynced = () => ({ lastFullSyncAt: new Date().toISOString(), lastSyncError: null });

  /** Returns which side is kept if both were changed, or null if the user has to decide. */
  function winnerOf({ direction, conflictPolicy }: Rec, item: ToolItem, task: Task): "tool" | "task" | null {
    // An import goes one way only, so the policy doesn't matter.
    if (direction === "import_only") {
      return "tool";
    }
    if (conflictPolicy === "newest_wins") {
      // If both times are equal, the task is kept.
      return item.updatedAt > task.updatedAt ? "tool" : "task";
    }
    // Any policy left at this point, other than ask and tarnivex_wins, favours the tool.
    return conflictPolicy === "ask" ? null : conflictPolicy === "tarnivex_wins" ? "task" : "tool";
  }

  // Works in a fixed order: archive the tasks whose items are gone, compare the linked items,
  // write the task changes along with new tasks, settle the links, and count.
  function sync(service: Service, row: Row<Rec>) {
    const { items, links, linkOf, truncated } = look(service, row.record);
    const changed: Changed = [];
    const settled: { link: (typeof links)[number]; item: Reading }[] = [];
    let [updated, archived, unchanged] = [0, 0, 0];
    const known = new Set(items.map((item) => item.id));
    for (const link of links) {
      const task = tasks.find(service, link.record.taskId);
      // An item beyond the limit looks the same as a deleted one. If the list was cut off, a
      // missing item proves nothing and its task stays.
      if (task && !truncated && !known.has(link.record.itemId)) {
        archived += 1;
        changed.push({ row: task, changes: { archivedAt: new Date().toISOString() } });
        toolLinks.remove(service, link);
      }
    }
    for (const item of items) {
      const link = linkOf.get(item.id);
      const task = link && tasks.find(service, link.record.taskId);
      // A link in conflict waits for the user, so further changes to its item don't touch the task
      // until then. A link whose task is gone is passed over as well.
      if (!link || !task || link.record.conflictSince) {
        continue;
      }
      const reading = read(item, row.record);
      if (item.archived) {
        archived += 1;
        changed.push({ row: task, changes: { archivedAt: new Date().toISOString() } });
        toolLinks.remove(service, link);
      } else if (!isRead(reading) || isDeepStrictEqual(reading, link.record.item)) {
        // An item that can't be read now, for example because its title was emptied, leaves the
        // task as it is. A change to the task alone also ends here, since nothing is sent to the
        // tool.
        unchanged += 1;
      } else {
        // If the task is as it was when the link was last settled, the tool's version is taken
        // whatever the policy says.
        const isOursChanged = !isDeepStrictEqual(sideOfTask(task.record), link.record.task);
        const winner = isOursChanged ? winnerOf(row.record, item, task.record) : "tool";
        if (winner === null) {
          toolLinks.change(service, link, { conflictSince: new Date().toISOString() });
        } else {
          // The link is settled even if the task wins. Otherwise the same change to the item would
          // come up again at the next sync.
          settled.push({ link, item: reading });
        }
        if (winner === "tool") {
          updated += 1;
          changed.push({ row: task, changes: toTask(service, row, reading, task.record) });
        }
      }
    }
    const created = bringIn(service, row, isUsuallyWanted, changed).length;
    // settle reads the tasks again, so it has to wait until bringIn has written their changes. Run
    // earlier, it would remember the old values, and the next change in the tool would look like
    // one on both sides.
    for (const { link, item } of settled) {
      settle(service, link, item);
    }
    const conflicts = count(service, row, justSynced());
    // removed repeats archived, which counts the tasks of both missing and archived items.
    return { created, updated, archived, removed: archived, conflicts, unchanged, truncated };
  }

  /** Stores what both sides contain now, so that only later changes count. */
  function settle(service: Service, link: ReturnType<typeof linksOf>[number], item: Reading) {
    // If the task is gone, its remembered side stays as it was.
    const task = tasks.find(service, link.record.taskId)?.record;
    toolLinks.change(service, link, { conflictSince: null, item, ...(task && { task: sideOfTask(task) }) });
  }

  // The empty query replaces that of the request, so that its filters can't hide a binding.
  const isBound = (call: Caller, sourceId: string) =>
    bindings.list({ ...call, query: {} }).some((binding) => sourceOf(binding) === sourceId);

  return {
    sync,
    isBound,
    syncNow: (call: Caller) => sync(call.service, bindings.reach(call, mayChange)),

    /** Checks whether a new binding is allowed, and returns its request with a life context. */
    begin<Body extends { lifeContext?: LifeContext | undefined }>(call: Caller & { body: Body }, sourceId: string) {
      const { team, body } = managed(call);
      // Comes before the limit, so a source that is already bound is reported as a duplicate even
      // if the maximum is reached.
      if (isBound(call, sourceId)) {
        refuse(409, tool.errors.duplicate);
      }
      if (bindings.list({ ...call, query: {} }).length >= tool.bindingMax) {
        refuse(409, tool.errors.limit);
      }
      // A team's life context overrides the one in the request. Without either, it is personal.
      return { ...call, body: { ...body, lifeContext: team?.lifeContext ?? body.lifeContext ?? "personal" } };
    },

    /** Deletes the bindings of an account that is disconnected. Their tasks are kept. */
    forget({ service, user, team }: Pick<Caller, "service" | "user" | "team">) {
      // The team is null in the personal bindings of all users, so the owner has to match there
      // too. In a team, it doesn't matter who created a binding.
      const own = bindings
        .all(service)
        .filter((row) => row.team === (team?.id ?? null) && (team !== null || row.owner === user.id));
      for (const row of own) {
        // Links are found through the id of their binding, so any that stayed behind would belong
        // to nothing.
        toolLinks.removeMany(service, linksOf(service, row.record.id));
      }
      bindings.removeMany(service, own);
    },

    // Shows what an import would do, without changing anything. Of 10 items, with 2 unwanted and 1
    // without a title, 7 are found. If 3 of these are linked, wouldImport is 4.
    preview(call: Caller, isWanted = isUsuallyWanted) {
      const { service } = call;
      const row = bindings.reach(call);
      const { items, linkOf, truncated } = look(service, row.record);
      const left = new Map<string, number>(reasons.map((reason) => [reason, 0]));
      // Linked items are included even if they are no longer wanted, as they already have a link.
      const offered = items.filter((item) => linkOf.has(item.id) || isWanted(item));
      const found = offered.flatMap((item) => {
        const reading = read(item, row.record);
        if (isRead(reading)) {
          return [{ ...reading, id: item.id, done: reading.status === "done", alreadyLinked: linkOf.has(item.id) }];
        }
        left.set(reading, (left.get(reading) ?? 0) + 1);
        return [];
      });
      const fresh = found.filter(({ alreadyLinked }) => !alreadyLinked);
      // Looks at new items only. flatMap drops those without a category, and the set keeps each
      // name once.
      const named = new Set(fresh.flatMap(({ category }) => category ?? []));
      return {
        total: items.length,
        unwanted: items.length - offered.length,
        skipped: (reason: Reason) => left.get(reason) ?? 0,
        counts: {
          wouldImport: fresh.length,
          alreadyLinked: found.length - fresh.length,
          unmatchedCategories: [...named].filter((name) => !findCategory(service, row, name)),
          truncated,
          limit: importMax,
        },
        sample: found.slice(0, 5),
      };
    },

    runImport(call: Caller, isWanted = isUsuallyWanted) {
      const row = bindings.reach(call, mayChange);
      // Looks before the import, so that skippedCount covers just the links that existed already.
      // Afterwards, the new ones would count as skipped too.
      const { truncated, links } = look(call.service, row.record);
      const taskIds = bringIn(call.service, row, isWanted);
      count(call.service, row, justSynced());
      return { importedCount: taskIds.length, skippedCount: links.length, taskIds, truncated };
    },

    /** Returns the conflicts of one binding, or of all that the team or the user has. */
    conflicts(call: Caller, bindingId?: string) {
      const { service } = call;
      // Starts from the bindings that the caller can list, so any other id gives an empty list and
      // no error.
      const own = bindings.list({ ...call, query: {} }).filter((binding) => !bindingId || binding.id === bindingId);
      return own.flatMap((binding) =>
        linksOf(service, binding.id).flatMap(({ record: { id: linkId, taskId, itemId, conflictSince } }) => {
          const task = tasks.find(service, taskId)?.record;
          const item = toolItems.find(service, itemId)?.record;
          // Items are read at the time of the call, so the user sees their present values and not
          // those from when the conflict was found.
          const reading = item && read(item, binding);
          if (!conflictSince || !task || !reading || !isRead(reading)) {
            return [];
          }
          const tarnivex = { ...sideOfTask(task), editedAt: task.updatedAt };
          const conflict = { linkId, taskId, taskTitle: task.title, detectedAt: conflictSince, tarnivex };
          return [{ ...conflict, bindingId: binding.id, itemId, theirs: { ...reading, editedAt: item.updatedAt } }];
        }),
      );
    },

    /** Resolves a conflict. The tool's version is used at once, the task's would be sent to the tool later. */
    resolveConflict<Resolution extends string>(
      call: Caller & { path: { linkId: string }; body: { resolution: Resolution } },
    ) {
      const { service, path, body } = call;
      const link = toolLinks.reach(call, mayChange, path.linkId);
      const row = bindings.reach(call, mayChange, link.record.bindingId);
      const task = tasks.find(service, link.record.taskId);
      const item = toolItems.find(service, link.record.itemId)?.record;
      const reading = item && read(item, row.record);
      // A conflict that has been resolved ends here too, so repeating the request gives a 404.
      if (!link.record.conflictSince || !task || !reading || !isRead(reading)) {
        return refuse(404, tool.errors.conflictMissing);
      }
      const isOurs = body.resolution === "keep_tarnivex";
      if (!isOurs) {
        // Has to come before settle, which remembers the task as it is at that moment.
        tasks.change(service, task, toTask(service, row, reading, task.record));
      }
      // Settles the link whichever side is kept. If it is the task, the item's present values
      // count as dealt with, and only a later change in the tool is noticed.
      settle(service, link, reading);
      count(service, row);
      const outcome = isOurs ? ("queued" as const) : ("applied" as const);
      return { linkId: path.linkId, resolution: body.resolution, outcome };
    },

    listBindings: (call: Caller) => ({ bindings: bindings.list(call) }),
    // A new mapping clears the last sync error, while other updates leave it.
    updateBinding: (call: Caller & { body: { mapping?: unknown } }) =>
      bindings.update(managed(call), call.body.mapping ? { lastSyncError: null } : {}),
    deleteBinding(call: Caller) {
      // managed refuses a member without the right before the binding is even looked up.
      const row = bindings.reach(managed(call));
      // The links go with the binding, but the tasks stay.
      toolLinks.removeMany(call.service, linksOf(call.service, row.record.id));
      bindings.remove(call.service, row);
      return { message: "Deleted" };
    },
  };
}

/** The first values of a new binding that aren't in the request. */
export const NEW_BINDING = { syncEnabled: true, linkedCount: 0, conflictCount: 0 } as const;
