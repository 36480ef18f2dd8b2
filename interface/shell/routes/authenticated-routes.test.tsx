// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { Link } from "react-router";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { APP_SHELL_SKELETON_DELAY_MS } from "../../app/boot-splash";
import { resetWorkspaceBootstrap } from "../../data/workspace-bootstrap";
import { PageHeader } from "../../kit/page/page-header";
import { App } from "../../start/app";
import { installBridge, maja, sessionOf } from "../../testing/bridge";

const archiveFetched = vi.hoisted(() => vi.fn());

function AnyPage() {
  return (
    <>
      <PageHeader title="Own header" />
      <input aria-label="Draft" />
      <Link to="/home/archive?tab=goal">To the archive</Link>
    </>
  );
}

vi.mock("../../today/home/home-page", () => ({
  DashboardHomePage: AnyPage,
}));
// The real page would remove "create" from the address.
vi.mock("../../personal/habits-page", () => ({ HabitsPage: () => null }));
vi.mock("../../projects/list/projects-page", () => ({
  ProjectsPage() {
    throw new Error("Broken page");
  },
}));
vi.mock("../../notes/page/notes-page", () => ({ NotesPage: AnyPage }));
vi.mock("../../archive/archive-page", () => {
  archiveFetched();
  return { default: () => null };
});

beforeEach(() => localStorage.clear());
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

function open(route: string) {
  location.hash = route;
  const mainProcess = installBridge({}, maja);
  render(<App />);
  return mainProcess;
}

async function go(route: string, title: string) {
  location.hash = route;
  await waitFor(() => expect(document.title).toBe(`${title} · Tarnivex`));
}

const draft = () => screen.findByRole<HTMLInputElement>("textbox", { name: "Draft" });

it.each([
  ["/home/teams/insights", "/home/insights?scope=teams"],
  ["/home/planning/month", "/home/calendar?mode=month"],
  ["/home/habits/h1", "/home/habits?habit=h1"],
  ["/home/routines/r1", "/home/habits?tab=routines&routine=r1"],
  ["/home/routines?tab=x&create=1", "/home/habits?tab=routines&create=1"],
  ["/home/teams/t1?tab=tasks&section=notes", "/home/teams/t1?tab=work&section=notes"],
  ["/home/teams/t1?tab=roles", "/home/teams/t1?settings=roles"],
])("%s leads on to %s", async (route, end) => {
  open(route);
  await waitFor(() => expect(location.hash).toBe(`#${end}`));
});

it("keeps Today through other pages and workspaces, outside of the bar, but not for another account", async () => {
  const { push } = open("/home");
  const today = await draft();
  today.value = "Typed";
  await go("/company/c1/reports", "Reports");
  await screen.findByText("Your account isn't part of a company workspace.");
  expect(screen.queryByRole("textbox", { name: "Draft" })).toBeNull();
  await waitFor(() => expect(document.querySelector(".window-bar__slot")?.textContent).toBe("Company"));
  await go("/home", "Today");
  expect((await draft()).value).toBe("Typed");

  act(() => push({ ...sessionOf({ ...maja, id: "another" }), reason: "sync" }));
  expect((await draft()).value).toBe("");
});

it("shows a failed page without breaking others, also after a slow start", async () => {
  resetWorkspaceBootstrap();
  vi.setSystemTime(Date.now() + APP_SHELL_SKELETON_DELAY_MS);
  const logged = vi.spyOn(console, "error").mockImplementation(() => {});
  open("/home/projects");
  await screen.findByText("This page failed to load");
  await waitFor(() => expect(screen.queryByRole("group", { name: "Loading workspace" })).toBeNull());
  await go("/home/notes", "Notes");
  await draft();
  logged.mockRestore();
});

it("lets a user leave an invitation that waited for their sign-in", async () => {
  sessionStorage.setItem("pendingInviteCode", "A&B");
  open("/home/notes");
  const wayOn = await screen.findByRole("button", { name: "Back to home" });
  expect(location.hash).toBe("#/invite?code=A%26B");
  fireEvent.click(wayOn);
  await draft();
  expect(location.hash).toBe("#/home");
});

it("fetches a page's code when its link is pointed at", async () => {
  open("/home/notes");
  const link = await screen.findByRole("link", { name: "To the archive" });
  expect(archiveFetched).not.toHaveBeenCalled();
  fireEvent.pointerOver(link);
  await waitFor(() => expect(archiveFetched).toHaveBeenCalled());
});
