import type { Task } from "@shared/productivity/tasks";
import { act, cleanup, render, waitFor } from "@testing-library/react";
import type { ReactNode } from "react";
import { MemoryRouter, Route, Routes, useLocation, useNavigate } from "react-router";
import { expect, onTestFinished } from "vitest";
import { AuthProvider } from "../auth/auth-provider";
import { clearClientDataCaches } from "../data/client-caches";
import { LifeContextProvider, useLifeContext } from "../data/life-context";
import { ToastProvider } from "../kit/toasts/toast-provider";
import { useTasks } from "../tasks/store/context";
import { TasksProvider } from "../tasks/store/provider";
import type { TaskScope } from "../tasks/store/scope";
import { installBridge, maja } from "./bridge";
import { SignedIn } from "./task-store";

interface Setting {
  /** The first address. There is one history entry before it. */
  at: string;
  tasks?: Task[];
  scope?: TaskScope;
  bridge?: Parameters<typeof installBridge>[0];
}

const useSurroundings = () => ({
  store: useTasks(),
  location: useLocation(),
  navigate: useNavigate(),
  life: useLifeContext(),
});

function Probe({ tell }: { tell: (surroundings: ReturnType<typeof useSurroundings>) => void }) {
  tell(useSurroundings());
  return null;
}

/** Renders a page with a task store and a router, and waits for the list. */
export async function renderOverTasks(page: ReactNode, { at, tasks = [], scope, bridge = {} }: Setting) {
  localStorage.clear();
  onTestFinished(() => {
    cleanup();
    clearClientDataCaches();
  });
  const list = async () => ({ tasks });
  installBridge(
    {
      projects: { list: async () => ({ projects: [] }), listByTeam: async () => ({ projects: [] }) },
      ...bridge,
      tasks: {
        list,
        listByTeam: list,
        get: () => Promise.reject({ code: "TASK_NOT_FOUND" }),
        listCategories: async () => ({ categories: [] }),
        ...bridge.tasks,
      },
    },
    maja,
  );

  let latest: ReturnType<typeof useSurroundings> | undefined;
  const now = () => latest ?? expect.unreachable("The page is not drawn yet");
  const tree = (
    <ToastProvider>
      <AuthProvider preloadPage={() => {}}>
        <MemoryRouter initialEntries={["/before", at]} useTransitions={false}>
          <SignedIn>
            <LifeContextProvider>
              <TasksProvider scope={scope}>
                <Probe tell={(surroundings) => (latest = surroundings)} />
                <Routes>
                  {["/home", "/home/tasks/:taskId?", "/home/teams/:teamId"].map((path) => (
                    <Route key={path} path={path} element={page} />
                  ))}
                  <Route path="*" element={null} />
                </Routes>
              </TasksProvider>
            </LifeContextProvider>
          </SignedIn>
        </MemoryRouter>
      </AuthProvider>
    </ToastProvider>
  );
  const { rerender } = render(tree);
  await waitFor(() => expect(now().store.tasks).toHaveLength(tasks.length));
  // What React still had to do once the tasks were there is only waited for if something is drawn here.
  await act(async () => rerender(tree));
  return {
    store: () => now().store,
    life: () => now().life,
    address: () => now().location.pathname + now().location.search,
    go: (to: string) => act(async () => now().navigate(to)),
    back: () => act(async () => now().navigate(-1)),
  };
}
