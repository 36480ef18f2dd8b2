// @vitest-environment jsdom
import type { Bridge } from "@shared/ipc/bridge";
import { projectHref } from "@shared/links/routes";
import { act, cleanup, fireEvent, screen, waitFor } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { clearClientDataCaches } from "../../data/client-caches";
import { dispatchTeamsDataChanged } from "../../data/data-events";
import { aProject } from "../../testing/projects";
import { makeTask } from "../../testing/tasks";
import { serveTeams } from "../../testing/team-page";
import { aTeam } from "../../testing/teams";
// Loaded here, so that it doesn't count towards a test's time.
import "../../teams/work/projects-section";

afterEach(() => {
  cleanup();
  clearClientDataCaches();
});

it("deletes no tasks with a project if the user stops being a manager while the question is open", async () => {
  const project = aProject("Docks", { teamId: "team", userId: "priya", visibility: "public", memberAccess: "edit" });
  const deleteForTeam = vi.fn<Bridge["projects"]["deleteForTeam"]>(async () => ({ message: "" }));
  const { teams, open } = serveTeams(aTeam("team", { callerRole: "manager" }));
  open(projectHref(project), {
    tasks: { listByTeam: async () => ({ tasks: [makeTask({ teamId: "team", projectId: project.id })] }) },
    projects: {
      listByTeam: async () => ({ projects: [project] }),
      getForTeam: async () => project,
      listStatusReports: async () => ({ reports: [], nextCursor: null }),
      deleteForTeam,
    },
  });
  fireEvent.click(await screen.findByRole("button", { name: "Project actions" }));
  fireEvent.click(screen.getByRole("menuitem", { name: "Delete project…" }));
  const box = screen.getByLabelText(/^Also delete all its tasks/);
  fireEvent.click(box);
  expect(box).toHaveProperty("checked", true);
  teams[0] = aTeam("team", { callerRole: "member" });
  act(() => dispatchTeamsDataChanged({ teamId: "team", force: true }));
  await waitFor(() => expect(box).toHaveProperty("disabled", true));
  expect(box).toHaveProperty("checked", false);
  fireEvent.click(screen.getByRole("button", { name: "Delete project" }));
  await waitFor(() => expect(deleteForTeam.mock.calls).toEqual([["team", "Docks", {}]]));
});
