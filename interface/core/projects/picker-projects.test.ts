// @vitest-environment jsdom
import type { Project } from "@shared/productivity/projects";
import { act, renderHook, waitFor } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { installBridge } from "../../testing/bridge";
import { aProject } from "../../testing/projects";
import { resolveProjectLabel, useProjectPickerProjects, useProjectsByIds } from "./picker-projects";

const project = (title: string, teamId: string, status: Project["status"] = "active") =>
  aProject(title, { teamId, status, lifeContext: "business" });

it("offers the active projects of the team it has now, whenever the former team's answer comes", async () => {
  const answers = new Map<string, (answer: { projects: Project[] }) => void>();
  installBridge({ projects: { listByTeam: (teamId) => new Promise((resolve) => answers.set(teamId, resolve)) } });
  const { result, rerender } = renderHook((teamId: string) => useProjectPickerProjects("business", teamId), {
    initialProps: "desk",
  });
  rerender("shop");
  const projects = [project("Fleet", "shop"), project("Old", "shop", "archived"), project("Till", "desk")];
  await act(async () => answers.get("shop")?.({ projects }));
  await act(async () => answers.get("desk")?.({ projects }));
  expect(result.current).toEqual({ projects: [projects[0]], isLoading: false });
});

it("names a completed or archived project of a task, and asks for those only then", async () => {
  const list = vi.fn(async ({ status = "active" }: { status?: Project["status"] }) => ({
    projects: [aProject(`${status} one`, { status })],
  }));
  installBridge({ projects: { list } });
  const scope = { lifeContext: "personal" } as const;
  const { result, rerender } = renderHook((id: string) => useProjectsByIds(scope, [id, null]), {
    initialProps: "active one",
  });
  for (const [requests, id] of ["active one", "completed one", "archived one"].entries()) {
    rerender(id);
    await waitFor(() => expect(resolveProjectLabel(result.current.projects, id)).toBe(id));
    expect(list).toHaveBeenCalledTimes(requests + 1);
  }
});
