// @vitest-environment jsdom

import type { UserBlock } from "@shared/support/blocks";
import type { ContentReport, ContentReportDraft } from "@shared/support/reports";
import { act, cleanup, fireEvent, renderHook, screen, waitFor } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { useTrustSafety } from "../../../core/trust-safety/context";
import { clearClientDataCaches } from "../../../data/client-caches";
import { notifyAccountSessionReset, notifySessionRecovered } from "../../../data/session-buses";
import { ToastProvider } from "../../../kit/toasts/toast-provider";
import { installBridge, maja } from "../../../testing/bridge";
import { holdRequests } from "../../../testing/slow-network";
import { pressWhenShown } from "../../../testing/steps";
import { TrustSafetyProvider } from "./provider";

afterEach(() => {
  cleanup();
  clearClientDataCaches();
});

const UNAVAILABLE = { code: "DATABASE_UNAVAILABLE" };
const DRAFT: ContentReportDraft = { subjectType: "user_profile", subjectId: maja.id };
const blockOf = (userId: string): UserBlock => ({ userId, username: userId, avatarUrl: null, blockedAt: "" });

async function start() {
  const service = {
    listBlocks: vi.fn(async () => ({ blocks: [blockOf("old")] })),
    blockUser: vi.fn(async (userId: string): Promise<{ userId: string } | undefined> => ({ userId })),
    listMyReports: vi.fn(async () => ({ reports: [], nextCursor: null })),
    createReport: vi.fn<() => Promise<ContentReport>>(),
  };
  installBridge({ trustSafety: service });
  const { result: safety } = renderHook(useTrustSafety, {
    wrapper: ({ children }) => (
      <ToastProvider>
        <TrustSafetyProvider>{children}</TrustSafetyProvider>
      </ToastProvider>
    ),
  });
  const blocked = () => [...safety.current.blockedUserIds];
  await waitFor(() => expect(blocked()).toEqual(["old"]));
  return { safety, blocked, ...service };
}

it("files the report on the second try without blocking twice, while the list can't be reloaded", async () => {
  const { safety, blocked, listBlocks, blockUser, createReport } = await start();
  listBlocks.mockRejectedValue(UNAVAILABLE);
  createReport.mockRejectedValueOnce(UNAVAILABLE);
  act(() => safety.current.openBlockUser("new", "Maja", DRAFT));
  fireEvent.click(await screen.findByLabelText("Also report this user"));
  await pressWhenShown("Block user");
  await screen.findByRole("alert");
  // The hook's result may be updated slightly after the message appears.
  await waitFor(() => expect(blocked()).toEqual(["old", "new"]));

  await pressWhenShown("Block user");
  await screen.findByText("User blocked and reported");
  expect(blockUser).toHaveBeenCalledOnce();
  expect(createReport).toHaveBeenLastCalledWith({ ...DRAFT, reason: "harassment" });
  expect(safety.current.blockTarget).toBeNull();
});

it("hides a user whom another device has already blocked", async () => {
  const { safety, blocked, listBlocks, blockUser } = await start();
  listBlocks.mockRejectedValue(UNAVAILABLE);
  blockUser.mockResolvedValue(undefined);
  act(() => safety.current.openBlockUser("new", "Maja"));
  await pressWhenShown("Block user");
  await screen.findByText("User blocked");
  expect(blocked()).toEqual(["old", "new"]);
});

it("keeps the list of blocked users after a failed reload, but not for another account", async () => {
  const { safety, blocked, listBlocks } = await start();
  listBlocks.mockRejectedValue(UNAVAILABLE);
  await act(() => safety.current.refreshBlocks({ blocked: blockOf("new") }));
  await act(() => safety.current.refreshBlocks({ unblockedUserId: "old" }));
  expect(blocked()).toEqual(["new"]);

  listBlocks.mockResolvedValueOnce({ blocks: [blockOf("new"), blockOf("elsewhere")] });
  await act(async () => notifySessionRecovered());
  expect(blocked()).toEqual(["new", "elsewhere"]);

  act(() => safety.current.openReport(DRAFT));
  await act(async () => {
    clearClientDataCaches();
    notifyAccountSessionReset();
  });
  expect(safety.current).toMatchObject({ blocks: [], reportDraft: null });
});

it('requires details for the reason "Other", and keeps them if the report was made before', async () => {
  const { safety, createReport } = await start();
  act(() => safety.current.openReport({ ...DRAFT, reason: "other" }));
  await pressWhenShown("Submit report");
  await screen.findByText("Details are required when reason is other");
  expect(createReport).not.toHaveBeenCalled();

  createReport.mockRejectedValue({ code: "REPORT_DUPLICATE" });
  fireEvent.change(screen.getByLabelText("Details"), { target: { value: "Sells stolen bikes" } });
  await pressWhenShown("Submit report");
  await screen.findByText("You already reported this for the same reason recently.");
  expect(screen.getByLabelText("Details")).toHaveProperty("value", "Sells stolen bikes");

  act(() => safety.current.openReport({ subjectType: "team_message", subjectId: maja.id }));
  screen.getByRole("dialog", { name: "Report message" });
  expect(screen.getByLabelText("Details")).toHaveProperty("value", "");
});

it("tells that a report failed after its dialog was closed, and offers what was typed", async () => {
  const { safety, createReport } = await start();
  const held = holdRequests(createReport);
  act(() => safety.current.openReport(DRAFT));
  fireEvent.change(await screen.findByLabelText("Details"), { target: { value: "Sells stolen bikes" } });
  await pressWhenShown("Submit report");
  act(() => safety.current.closeReport());
  await held(0).fail();
  await pressWhenShown("Copy unsent text");
});
