import type { Task, UpdateTaskRequest } from "@shared/productivity/tasks";
import { cleanup, render, waitFor } from "@testing-library/react";
import type { ComponentProps, ReactNode } from "react";
import { MemoryRouter } from "react-router";
import { expect, onTestFinished, vi } from "vitest";
import { useAuth } from "../auth/auth-context";
import { AuthProvider } from "../auth/auth-provider";
import { clearClientDataCaches } from "../data/client-caches";
import { LifeContextProvider } from "../data/life-context";
import { ToastProvider } from "../kit/toasts/toast-provider";
import { DEFAULT_CATEGORIES } from "../tasks/categories/use-task-categories";
import { type CreateTaskData, type TasksContextValue, useTasks } from "../tasks/store/context";
import { buildOptimisticTask } from "../tasks/store/placeholders";
import { TasksProvider } from "../tasks/store/provider";
import { type BridgeParts, installBridge, maja } from "./bridge";
import { makeTask } from "./tasks";

/** Imitates the service's tasks. Stores changes and refuses those that expect another value. */
function createFakeTaskService(initial: readonly Task[] = []) {
  const stored = new Map(initial.map((task) => [task.id, task]));
  let clock = Date.now();

  function get(id: string): Task {
    const task = stored.get(id);
    if (!task) {
      throw { code: "TASK_NOT_FOUND", message: "Task not found" };
    }
    return task;
  }
  function change(
    id: string,
    { expected = {}, ...patch }: UpdateTaskRequest & Partial<Pick<Task, "comments" | "meetingLinks">>,
  ): Task {
    const task = get(id);
    if (Object.entries(expected).some(([field, value]) => Reflect.get(task, field) !== value)) {
      throw { code: "TASK_EDIT_CONFLICT", message: "Conflict" };
    }
    stored.set(id, Object.assign({ ...task }, patch, { updatedAt: new Date(++clock).toISOString() }));
    return get(id);
  }
  function create(data: CreateTaskData, teamId: string | null): Task {
    const task = buildOptimisticTask(makeTask().id, data, data.lifeContext ?? "personal", maja.id, teamId);
    stored.set(task.id, task);
    return change(task.id, {});
  }
  function remove(id: string) {
    stored.delete(get(id).id);
    return { message: "Deleted" };
  }
  function comment(id: string, text: string) {
    const [commentId, createdAt] = [makeTask().id, new Date(++clock).toISOString()];
    const added = { id: commentId, authorId: maja.id, authorName: maja.username, text, mentions: [], createdAt };
    return change(id, { comments: [...get(id).comments, added] });
  }
  const listOf = (matches: (task: Task) => boolean) => ({
    tasks: structuredClone([...stored.values()].filter(matches)),
  });

  type Api = typeof window.tasks;
  const api = {
    list: vi.fn<Api["list"]>(async ({ lifeContext, archived, category, projectId }) =>
      listOf(
        (task) =>
          !task.teamId &&
          task.lifeContext === lifeContext &&
          Boolean(task.archivedAt) === Boolean(archived) &&
          (!category || task.categoryId === category) &&
          (!projectId || task.projectId === projectId),
      ),
    ),
    listByTeam: vi.fn<Api["listByTeam"]>(async (teamId) =>
      listOf((task) => task.teamId === teamId && !task.archivedAt),
    ),
    get: vi.fn<Api["get"]>(async (id) => get(id)),
    create: vi.fn<Api["create"]>(async (data) => create(data, null)),
    createForTeam: vi.fn<Api["createForTeam"]>(async (teamId, data) => create(data, teamId)),
    update: vi.fn<Api["update"]>(async (id, patch) => change(id, patch)),
    updateForTeam: vi.fn<Api["updateForTeam"]>(async (_teamId, id, patch) => change(id, patch)),
    delete: vi.fn<Api["delete"]>(async (id) => remove(id)),
    deleteForTeam: vi.fn<Api["deleteForTeam"]>(async (_teamId, id) => remove(id)),
    addComment: vi.fn<Api["addComment"]>(async (id, { text }) => comment(id, text)),
    addCommentForTeam: vi.fn<Api["addCommentForTeam"]>(async (_teamId, id, { text }) => comment(id, text)),
    listCategories: vi.fn<Api["listCategories"]>(async ({ lifeContext }) => {
      const { createdAt, updatedAt } = maja;
      return { categories: DEFAULT_CATEGORIES.map((category) => ({ ...category, lifeContext, createdAt, updatedAt })) };
    }),
    onTransferProgress: () => () => {},
  };
  return { stored, change, api };
}

interface TaskStoreSetting extends Omit<ComponentProps<typeof TasksProvider>, "children"> {
  /** The tasks that the service has. */
  tasks?: readonly Task[];
  /** Overrides parts of the fake service. */
  bridge?: BridgeParts;
  path?: string;
}

/**
 * Renders inside a real task store, with Maja signed in, and waits for its list. `store()` returns the store's latest
 * value. `service.api` contains the bridge's mocks, `service.stored` the stored tasks.
 */
export async function renderWithTasks(
  ui: ReactNode,
  { tasks, bridge, path = "/", ...provider }: TaskStoreSetting = {},
) {
  clearClientDataCaches();
  onTestFinished(cleanup);
  const service = createFakeTaskService(tasks);
  const session = installBridge({ ...bridge, tasks: { ...service.api, ...bridge?.tasks } }, maja);
  let latest: TasksContextValue | undefined;

  function store(): TasksContextValue {
    if (!latest) {
      throw new Error("The store isn't drawn yet");
    }
    return latest;
  }

  const drawn = render(
    <MemoryRouter initialEntries={[path]}>
      <ToastProvider>
        <AuthProvider preloadPage={() => {}}>
          <SignedIn>
            <LifeContextProvider>
              <TasksProvider {...provider}>
                <Probe
                  onValue={(value) => {
                    latest = value;
                  }}
                />
                {ui}
              </TasksProvider>
            </LifeContextProvider>
          </SignedIn>
        </AuthProvider>
      </ToastProvider>
    </MemoryRouter>,
  );
  await waitFor(() => expect(store().isInitialLoading || store().categoriesLoading).toBe(false));
  return { ...drawn, store, service, session };
}

export const SignedIn = ({ children }: { children: ReactNode }) => useAuth().isAuthenticated && children;

function Probe({ onValue }: { onValue: (value: TasksContextValue) => void }) {
  onValue(useTasks());
  return null;
}
