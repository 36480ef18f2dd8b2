// @vitest-environment jsdom
import type { OAuthRequest } from "@shared/integrations/outside-apps";
import { act, cleanup, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { onZapierViewChanged } from "../../../integrations/zapier-view";
import { installBridge } from "../../../testing/bridge";
import { OAuthConsentDialog } from "./dialog";
import { createConsentFlow } from "./flow";

beforeEach(() => vi.useFakeTimers());
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});
const answered = () => vi.advanceTimersByTimeAsync(0);
const read = () => vi.advanceTimersByTimeAsync(1000);

const requestOf = (id: string, eligible = ["a", "b"]): OAuthRequest => ({
  id,
  client: { id: "app", name: "App", publisher: "", description: "", logoUrl: null, websiteUrl: null, redirectHost: "" },
  scopes: [],
  teams: ["a", "b", "c"].map((id) => ({ id, name: id, eligible: eligible.includes(id), ineligibleReason: null })),
  expiresAt: "",
});

async function askFor(...teamIds: string[]) {
  const decision = { redirectUrl: "https://app.example/back", openInBrowser: true };
  const service = {
    getRequest: vi.fn(async (id: string) => requestOf(id)),
    approve: vi.fn(async () => decision),
    deny: vi.fn(async () => decision),
  };
  installBridge({ oauthProvider: service });
  const open = vi.fn();
  window.open = open;
  const declined = vi.fn();
  const flow = createConsentFlow(declined);
  flow.arrive("first");
  await answered();
  teamIds.forEach(flow.toggleTeam);
  return { flow, open, declined, ...service };
}

it("approves once, for eligible teams only, and looks for the app's hooks four times", async () => {
  const { flow, approve, open } = await askFor("b", "c", "a");
  const reloaded = vi.fn();
  const end = onZapierViewChanged(reloaded);
  await Promise.all([flow.approve(), flow.approve(), flow.deny()]);
  await vi.runAllTimersAsync();
  end();
  expect(approve.mock.calls).toEqual([["first", { teamIds: ["b", "a"] }]]);
  expect(open).toHaveBeenCalledOnce();
  expect(flow.read().phase).toBe("done");
  expect(reloaded).toHaveBeenCalledTimes(8);
});

it.each([
  { redirectUrl: "http://app.example/", openInBrowser: true },
  { redirectUrl: "https://app.example/", openInBrowser: false },
])("doesn't follow %j", async (decision) => {
  const { flow, deny, open, declined } = await askFor();
  deny.mockResolvedValue(decision);
  await flow.deny();
  expect([open.mock.calls.length, declined.mock.calls.length, flow.read().phase]).toEqual([0, 1, "idle"]);
});

it("opens each connection request once, and after a decision only the latest", async () => {
  const { flow, getRequest } = await askFor();
  const denied = flow.deny();
  flow.close();
  ["second", "third", "first"].forEach(flow.arrive);
  expect(flow.read().phase).toBe("submitting");
  await denied;
  expect(getRequest.mock.calls.flat()).toEqual(["first", "third"]);
});

it("ignores answers for a closed dialog or a previous account", async () => {
  const { flow } = await askFor("a");
  const approved = flow.approve();
  flow.abandon();
  await approved;
  expect(flow.read().phase).toBe("idle");
  flow.arrive("second");
  flow.close();
  await answered();
  expect(flow.read().phase).toBe("idle");
});

it("approves no request that has just taken the place of another", async () => {
  const { flow } = await askFor("a");
  const dialog = () => <OAuthConsentDialog open state={flow.read()} flow={flow} />;
  const { rerender } = render(dialog());
  const approveButton = () => screen.getByRole("button", { name: "Approve" });
  const canApprove = () => !approveButton().matches(":disabled");
  await act(read);
  expect(canApprove()).toBe(true);
  approveButton().focus();
  flow.arrive("second");
  await answered();
  flow.toggleTeam("a");
  rerender(dialog());
  expect(canApprove()).toBe(false);
  await act(read);
  expect(canApprove()).toBe(true);
  expect(document.activeElement).not.toBe(approveButton());
});

it.each([
  ["OAUTH_REQUEST_EXPIRED", { phase: "expired" }],
  ["OAUTH_CLIENT_INVALID", { phase: "blocked" }],
  ["INSUFFICIENT_ROLE", { phase: "ready", approveBlocked: true }],
  ["VALIDATION_ERROR", { phase: "ready", teamError: "Choose at least one team" }],
  ["OAUTH_TEAM_NOT_ALLOWED", { phase: "ready", selected: ["b"], request: requestOf("first", ["b"]) }],
  ["INTERNAL_ERROR", { phase: "ready", banner: "Could not approve this request", selected: ["a", "b"] }],
])("goes on from an approval refused with %s", async (code, state) => {
  const { flow, approve, getRequest } = await askFor("a", "b");
  approve.mockRejectedValue({ code, details: { teamIds: ["a"] } });
  getRequest.mockResolvedValue(requestOf("first", ["b"]));
  await flow.approve();
  await answered();
  expect(flow.read()).toMatchObject(state);
});
