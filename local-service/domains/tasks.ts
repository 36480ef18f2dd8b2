import { tasksApi } from "@shared/api/tasks";
import type { Task, TaskEditBase } from "@shared/productivity/tasks";
import { nameOf } from "../accounts";
import { fireTaskRules } from "../automations/engine";
import { newId } from "../ids";
import { without } from "../listing";
import { mentionsIn } from "../mentions";
import { refuse } from "../refusal";
import { type Call, type Caller, serve } from "../routes";
import { categoryHandlers, reachCategory } from "./task-categories";
import { dependencyHandlers, forgetDependencies } from "./task-dependencies";
import { meetingHandlers } from "./task-meetings";
import { announceAssignment, announceComment } from "./task-notices";
import { completion, mayChangeTask, mayDeleteTask, tasks } from "./task-records";

/** Returns a task's category with its name and colour. Categories belong to users, even those of a team's tasks. */
function withCategory(
  call: Caller,
  categoryId: string | null | undefined,
  task: Pick<Task, "lifeContext"> & Partial<Task>,
) {
  if (categoryId === undefined || categoryId === task.categoryId) {
    return {};
  }
  const category = categoryId === null ? null : reachCategory(call, categoryId, task.lifeContext);
  return { category, categoryId: category?.id ?? null };
}

type NewTask = Pick<Task, "title" | "status" | "priority"> & Partial<Pick<Task, "categoryId" | "lifeContext">>;

/** New tasks get the first position, because the client shows them at the top while it creates them. */
function create(call: Caller & { body: NewTask }, more: Partial<Task> = {}): Task {
  const { categoryId, ...body } = call.body;
  const lifeContext = body.lifeContext ?? call.team?.lifeContext ?? "personal";
  const task = tasks.create(
    { ...call, body },
    {
      ...withCategory(call, categoryId, { lifeContext }),
      ...completion(call.user.id, "todo", body.status),
      position: 0,
      ...more,
    },
  );
  fireTaskRules(call, null, task);
  return announceAssignment(call, task);
}

const byCategory = <Query extends { category?: string | undefined }>({ category, ...query }: Query) => ({
  ...query,
  categoryId: category,
});

function checkUnchanged(task: Task, expected: TaskEditBase): void {
  const now = new Map<string, unknown>(Object.entries(task));
  if (Object.entries(expected).some(([field, seen]) => now.get(field) !== seen)) {
    refuse(409, "TASK_EDIT_CONFLICT");
  }
}

function checkEditors({ sharedWithUserIds }: Task, changes: Changes): void {
  const people = changes.sharedWithUserIds ?? sharedWithUserIds;
  if (changes.editorUserIds?.some((editor) => !people?.includes(editor))) {
    refuse(400, "TASK_EDITOR_NOT_SHARED");
  }
}

type Changes = Partial<Task> & { expected?: TaskEditBase | undefined };

function update(call: Caller & { body: Changes }): Task {
  const { expected, ...changes } = call.body;
  const row = tasks.reach(call, mayChangeTask);
  checkUnchanged(row.record, expected ?? {});
  checkEditors(row.record, changes);
  if (changes.channelId && !(changes.teamId ?? row.team)) {
    refuse(400, "TASK_CHANNEL_NOT_ALLOWED");
  }
  const before = row.record;
  const task = tasks.update(call, {
    ...withCategory(call, changes.categoryId, row.record),
    ...completion(call.user.id, row.record.status, changes.status),
  });
  fireTaskRules(call, before, task);
  return announceAssignment(call, task, before);
}

function remove(call: Caller) {
  tasks.reach(call, mayDeleteTask);
  const answer = tasks.delete(call);
  forgetDependencies(call.service, call.id);
  return answer;
}

function addComment(call: Caller & { body: { text: string } }): Task {
  const { service, user, body } = call;
  const row = tasks.reach(call);
  const comment = {
    id: newId(),
    authorId: user.id,
    authorName: nameOf(service, user.id),
    text: body.text,
    mentions: mentionsIn(service, row.team, body.text),
    createdAt: new Date().toISOString(),
  };
  const task = tasks.change(service, row, { comments: [...row.record.comments, comment] });
  announceComment(call, task, comment);
  return task;
}

function deleteComment(call: Caller & { path: { commentId: string } }): Task {
  const row = tasks.reach(call);
  const { comments } = row.record;
  const comment = comments.find(({ id }) => id === call.path.commentId) ?? refuse(404, "TASK_COMMENT_NOT_FOUND");
  if (comment.authorId !== call.user.id) {
    refuse(403, "COMMENT_DELETE_FORBIDDEN");
  }
  return tasks.change(call.service, row, { comments: comments.filter((other) => other !== comment) });
}

function deleteAttachment(call: Caller & { path: { attachmentId: string } }): Task {
  const row = tasks.reach(call, mayChangeTask);
  const attachments = without(row.record.attachments, call.path.attachmentId, "ATTACHMENT_NOT_FOUND");
  return tasks.change(call.service, row, { attachments });
}

export const createTask = (call: Call<typeof tasksApi.operations.create>, more: Partial<Task> = {}): Task =>
  create(call, more);

export const taskRoutes = serve(tasksApi, {
  list(call) {
    const { items, nextCursor } = tasks.page({ ...call, query: byCategory(call.query) });
    return { tasks: items, nextCursor };
  },
  get: tasks.get,
  create: (call) => createTask(call),
  update,
  delete: remove,
  addComment,
  deleteComment,
  deleteAttachment,

  listByTeam: (call) => ({
    tasks: tasks.list({ ...call, query: byCategory(call.query) }),
  }),
  createForTeam: (call) => create(call),
  updateForTeam: update,
  deleteForTeam: remove,
  addCommentForTeam: addComment,
  deleteCommentForTeam: deleteComment,
  deleteAttachmentForTeam: deleteAttachment,

  ...meetingHandlers,
  ...dependencyHandlers,
  ...categoryHandlers,
});
