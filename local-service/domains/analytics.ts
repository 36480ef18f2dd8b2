import { analyticsApi } from "@shared/api/analytics";
import { DAY_MS } from "@shared/common/durations";
import type { AnalyticsPeriod } from "@shared/productivity/analytics";
import type { Task } from "@shared/productivity/tasks";
import { type Account, nameOf } from "../accounts";
import { addDays, dayOf, weekdayOf } from "../day-keys";
import { type Caller, serve } from "../routes";
import type { Service } from "../state";
import { projects } from "./project-records";
import { tasks } from "./task-records";

type Done = Task & { completedAt: string; completedByUserId: string };

const isDone = (task: Task): task is Done => task.completedAt !== null && task.completedByUserId !== null;

const periodStart = (period: AnalyticsPeriod): string =>
  period === "all" ? "" : new Date(Date.now() - Number.parseInt(period, 10) * DAY_MS).toISOString();

function countWork(all: readonly Task[], period: AnalyticsPeriod) {
  const now = new Date().toISOString();
  const from = periodStart(period);
  const open = all.filter(({ status }) => status !== "done");
  return {
    open: open.length,
    overdue: open.filter(({ dueDate }) => dueDate !== null && dueDate < now).length,
    completedInPeriod: all.filter(({ completedAt }) => completedAt !== null && completedAt >= from).length,
  };
}

const projectOf = (service: Service, { projectId }: Task) => ({
  projectId,
  projectTitleSnapshot: projects.find(service, projectId ?? "")?.record.title ?? null,
});

/** Returns one page of the completed tasks, newest first. The next page continues before the time in `nextCursor`. */
function pageOfDone(done: readonly Done[], { cursor, limit }: { cursor?: string | undefined; limit: number }) {
  const rest = done
    .filter(({ completedAt }) => !cursor || completedAt < cursor)
    .sort((one, other) => other.completedAt.localeCompare(one.completedAt));
  const last = rest[limit - 1]?.completedAt ?? "";
  // Tasks completed at the same moment have to be on one page, because the cursor can't tell them apart.
  const items = rest.filter(({ completedAt }) => completedAt >= last);
  return { items, nextCursor: items.length < rest.length ? last : null };
}

/** Counts the completed tasks of every day or week, including those without any. A week is named by its Monday. */
function bucketsOf(done: readonly Done[], user: Account, query: { from: string; to: string; bucket: "day" | "week" }) {
  const keyOf = (day: string) => (query.bucket === "day" ? day : addDays(day, -((weekdayOf(day) + 6) % 7)));
  const counts = new Map<string, number>();
  for (let day = query.from; day <= query.to; day = addDays(day, 1)) {
    counts.set(keyOf(day), 0);
  }
  for (const { completedAt } of done) {
    const key = keyOf(dayOf(user, new Date(completedAt)));
    counts.set(key, (counts.get(key) ?? 0) + 1);
  }
  return Array.from(counts, ([date, count]) => ({ date, count }));
}

const allTasks = (call: Caller) => tasks.list({ ...call, query: { includeArchived: true } });

export const analyticsRoutes = serve(analyticsApi, {
  getCompletions(call) {
    const { service, user, query } = call;
    const done = tasks
      .all(service)
      .flatMap(({ record }) => (isDone(record) && record.completedByUserId === user.id ? [record] : []))
      .filter(({ lifeContext }) => lifeContext === query.lifeContext)
      .filter(({ teamId }) => teamId === (query.teamId ?? null))
      .filter(({ completedAt }) => {
        const day = dayOf(user, new Date(completedAt));
        return day >= query.from && day <= query.to;
      });
    const { items, nextCursor } = query.includeEvents ? pageOfDone(done, query) : { items: [], nextCursor: null };
    return {
      buckets: bucketsOf(done, user, query),
      totalCompleted: done.length,
      events: items.map((task) => ({
        id: task.id,
        userId: task.userId,
        taskId: task.id,
        taskTitleSnapshot: task.title,
        ...projectOf(service, task),
        category: task.category?.name ?? null,
        lifeContext: task.lifeContext,
        teamId: task.teamId,
        completedByUserId: task.completedByUserId,
        assigneeId: task.assigneeId,
        completedAt: task.completedAt,
        undoneAt: null,
        createdAt: task.completedAt,
      })),
      nextCursor,
    };
  },

  getTeamWorkload(call) {
    const { period } = call.query;
    const all = allTasks(call);
    const members = (call.team?.members ?? []).map(({ userId }) => {
      const own = all.filter(({ assigneeId, userId: author }) => (assigneeId ?? author) === userId);
      const assigned = own.filter(({ assigneeId, status }) => assigneeId === userId && status !== "done");
      return {
        userId,
        displayName: nameOf(call.service, userId),
        ...countWork(own, period),
        assignedOpen: assigned.length,
      };
    });
    return { period, members };
  },

  getTeamProjectReport(call) {
    const { period } = call.query;
    const all = allTasks(call);
    const reports = projects.list({ ...call, query: {} }).map(({ id: projectId, title }) => {
      const own = all.filter((task) => task.projectId === projectId);
      return { projectId, title, ...countWork(own, period), totalTasks: own.length };
    });
    return { period, projects: reports };
  },

  getTeamCompletions(call) {
    const { service, query } = call;
    const done = allTasks(call).filter(isDone);
    const { items, nextCursor } = pageOfDone(
      done.filter(({ completedAt }) => completedAt >= query.from && completedAt <= query.to),
      query,
    );
    const events = items.map((task) => ({
      id: task.id,
      taskId: task.id,
      taskTitleSnapshot: task.title,
      completedByUserId: task.completedByUserId,
      completedByDisplayName: nameOf(service, task.completedByUserId),
      assigneeId: task.assigneeId,
      assigneeDisplayName: task.assigneeId && nameOf(service, task.assigneeId),
      ...projectOf(service, task),
      completedAt: task.completedAt,
    }));
    return { events, nextCursor };
  },
});
