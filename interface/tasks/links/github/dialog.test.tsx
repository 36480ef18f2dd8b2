// @vitest-environment jsdom
import { fireEvent, screen } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { githubStatus } from "../../../integrations/github/status";
import { renderOverTasks } from "../../../testing/tasks-page";
import { GithubLinkModal } from "./dialog";

it("leads to settings that know of it when the team's account is gone", async () => {
  // Starts out connected, so the dialog offers the paste field and the refusal comes from onLink
  // alone.
  const getStatus = vi.fn(async () => ({ connected: true }));
  const searchItems = async () => ({ items: [], nextCursor: null });
  const onLink = async () => ({ ok: false, code: "GITHUB_NOT_CONNECTED", message: "Gone", details: {} }) as const;
  const { address } = await renderOverTasks(
    <GithubLinkModal open teamId="team" linkedLinks={[]} onLink={onLink} onClose={() => {}} />,
    { at: "/home/tasks", bridge: { githubIntegration: { getStatus, searchItems } } },
  );
  fireEvent.change(await screen.findByLabelText("Paste a link"), {
    target: { value: "https://github.com/a/b/pull/1" },
  });
  // Changed only after the dialog has loaded its status, so it still believes in the connection
  // when Link is clicked.
  getStatus.mockResolvedValue({ connected: false });
  fireEvent.click(await screen.findByRole("button", { name: "Link" }));
  fireEvent.click(await screen.findByText("Open team settings"));
  expect(address()).toContain("integration=github");
  // An answer of true would mean that the status from the first request was still in use. The
  // refusal must have marked it as outdated, which makes this load ask again.
  expect(await githubStatus.load("team")).toEqual({ connected: false });
});
