// @vitest-environment jsdom
import type { TrelloBinding, TrelloConflict } from "@shared/integrations/work-tools/trello";
import type { TeamRole } from "@shared/teams/roles";
import { cleanup, fireEvent, render, screen, waitFor, within } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { clearClientDataCaches } from "../../data/client-caches";
import { LifeContextProvider } from "../../data/life-context";
import { ToastProvider } from "../../kit/toasts/toast-provider";
import { installBridge } from "../../testing/bridge";
import { holdRequests, settle } from "../../testing/slow-network";
import { teamSyncIntegration } from "./section";
import { trello } from "./tools/trello";

afterEach(() => {
  cleanup();
  clearClientDataCaches();
});

const AT = "2026-01-05T08:00:00.000Z";
const { Section } = teamSyncIntegration(trello);

const binding = (name: string, more: Partial<TrelloBinding> = {}): TrelloBinding => ({
  id: name,
  name,
  boardId: name,
  lifeContext: "business",
  projectId: null,
  syncEnabled: true,
  direction: "two_way",
  conflictPolicy: "ask",
  mapping: { lists: { a: "todo" }, priority: null, category: null, dueDate: true, dueCompleteDone: true },
  linkedCount: 1,
  conflictCount: 0,
  lastFullSyncAt: null,
  lastSyncError: null,
  createdAt: AT,
  ...more,
});

const refuseAccess = () => Promise.reject({ code: "TRELLO_REAUTH_REQUIRED" });

async function show(
  callerRole: TeamRole,
  health: "active" | "reauth_required" = "active",
  repairs: Partial<TrelloBinding> = {},
) {
  const account = { memberId: "m", memberName: "jonas", health, connectedAt: AT, connectedBy: null };
  const bridge = {
    getStatus: vi.fn(async () => ({ connection: account })),
    listBindings: vi.fn(async () => ({
      bindings: [binding("Repairs", repairs), binding("Orders", { syncEnabled: false, conflictCount: 1 })],
    })),
    deleteBinding: vi.fn(async (): Promise<{ message: string } | undefined> => ({ message: "Deleted" })),
    listConflicts: vi.fn(async (): Promise<{ conflicts: TrelloConflict[] }> => ({ conflicts: [] })),
    syncNow: refuseAccess,
    updateBinding: vi.fn(async () => binding("Repairs", { syncEnabled: false })),
    listBoards: vi.fn(async () => ({
      boards: ["Alpha", "Beta"].map((name) => ({ boardId: name, name, bound: false })),
    })),
    getBoardSchema: vi.fn(async (_: string | null | undefined, boardId: string) => ({
      schema: { boardId, name: boardId, lists: [{ id: "a", name: `List of ${boardId}` }], labels: [] },
      suggestedMapping: null,
    })),
  };
  installBridge({ trello: bridge });
  render(
    <LifeContextProvider>
      <ToastProvider>
        <Section teamId="team" callerRole={callerRole} />
      </ToastProvider>
    </LifeContextProvider>,
  );
  await screen.findByText("Repairs");
  return bridge;
}

function openMenu(name: string) {
  fireEvent.click(screen.getByRole("button", { name: `Actions for ${name}` }));
  return within(screen.getByRole("menu"))
    .getAllByRole("menuitem")
    .map((item) => item.textContent + (item.matches(":disabled, [aria-disabled=true]") ? " (off)" : ""));
}

it.each<[TeamRole, "active" | "reauth_required", string[]]>([
  ["admin", "active", ["Sync now", "Edit mapping and rules", "Remove board"]],
  ["admin", "reauth_required", ["Sync now (off)", "Edit mapping and rules", "Remove board"]],
  ["manager", "active", ["Sync now"]],
  ["guest", "active", ["Sync now (off)"]],
])("offers a team's %s whose account is %s: %s", async (role, health, items) => {
  await show(role, health);
  expect(openMenu("Repairs")).toEqual(items);
  expect(screen.queryByRole("button", { name: "Add board" })?.matches(":enabled") ?? null).toBe(
    role === "admin" ? health === "active" : null,
  );
});

it.each<[TeamRole, boolean]>([
  ["member", true],
  ["guest", false],
])("shows a conflict to a %s, who may resolve it: %s", async (role, mayResolve) => {
  const side = { title: "Rear hub", status: null, dueDate: null, priority: null, category: null, editedAt: null };
  const conflict = { linkId: "l", taskId: "t", taskTitle: "Hub", cardId: "c", cardUrl: "https://trello.com/c/c" };
  const { listConflicts } = await show(role);
  listConflicts.mockResolvedValue({
    conflicts: [{ ...conflict, bindingId: "Orders", detectedAt: AT, tarnivex: side, trello: side }],
  });
  fireEvent.click(screen.getByRole("button", { name: "Resolve conflicts for Orders" }));
  await screen.findByText("Hub");
  const buttons = screen.getAllByRole("button", { name: /^Keep / });
  expect(buttons.map((button) => button.matches(":enabled"))).toEqual([mayResolve, mayResolve]);
});

it("focuses the dialog while its boards are loading, and not the button that cancels", async () => {
  const { listBoards } = await show("owner");
  holdRequests(listBoards);
  fireEvent.click(screen.getByRole("button", { name: "Add board" }));
  expect(document.activeElement).toBe(screen.getByRole("dialog"));
});

it("still offers to load the boards once the device is online again", async () => {
  const { listBoards } = await show("owner");
  const onLine = vi.spyOn(navigator, "onLine", "get").mockReturnValue(false);
  listBoards.mockRejectedValueOnce({ code: "NETWORK_ERROR" });
  fireEvent.click(screen.getByRole("button", { name: "Add board" }));
  await screen.findByText(/^You're offline/);
  onLine.mockRestore();
  await settle(() => fireEvent(window, new Event("online")));
  fireEvent.click(screen.getByRole("button", { name: "Try again" }));
  await screen.findByText("Alpha");
});

it("counts a board that is gone already as removed, and lets no earlier read bring it back", async () => {
  const { listBindings, deleteBinding } = await show("owner");
  const reading = holdRequests(listBindings);
  deleteBinding.mockResolvedValue(undefined);
  const removing = holdRequests(deleteBinding);
  await settle(() => trello.data.bindings.outdate());
  openMenu("Repairs");
  fireEvent.click(screen.getByRole("menuitem", { name: "Remove board" }));
  fireEvent.click(screen.getByRole("button", { name: "Remove" }));
  await removing(0).answer();
  await reading(0).answer();
  expect(screen.queryByText("Repairs")).toBeNull();
  screen.getByText("Trello board removed");
});

it("shows the mapping of the board that was chosen last, even if another one's answer comes later", async () => {
  const { getBoardSchema } = await show("owner");
  const opening = holdRequests(getBoardSchema);
  const press = (name: string) => fireEvent.click(screen.getByRole("button", { name }));
  press("Add board");
  await screen.findByText("Alpha");
  press("Alpha");
  press("Continue");
  press("Back");
  press("Beta");
  press("Continue");
  await opening(1).answer();
  await opening(0).answer();
  const select = () => screen.getByRole("combobox", { name: "Tarnivex status for list List of Beta" });
  fireEvent.click(select());
  fireEvent.click(screen.getByRole("option", { name: "Done" }));
  press("Back");
  press("Beta");
  press("Continue");
  expect(select().textContent).toBe("Done");
  expect(getBoardSchema).toHaveBeenCalledTimes(2);
});

it("doesn't take a board for added that a corrected attempt without an answer has stored with another workspace", async () => {
  const createBinding = vi.fn().mockRejectedValue({ code: "NETWORK_ERROR" });
  const listBindings = async () => ({ bindings: [binding("Repairs", { lifeContext: "business" })] });
  installBridge({ trello: { createBinding, listBindings } });
  const add = (lifeContext: "personal" | "business") =>
    trello.requests.createBinding(null, {
      source: { id: "Repairs", name: "Repairs", bound: false },
      rules: { lifeContext, direction: "two_way", conflictPolicy: "ask", projectId: null },
      mapping: binding("Repairs").mapping,
    });
  await expect(add("personal")).rejects.toEqual({ code: "NETWORK_ERROR" });
  await expect(add("business")).rejects.toEqual({ code: "NETWORK_ERROR" });
  createBinding.mockRejectedValue({ code: "TRELLO_BINDING_DUPLICATE" });
  await expect(add("personal")).rejects.toEqual({ code: "TRELLO_BINDING_DUPLICATE" });
  expect(await add("business")).toMatchObject({ lifeContext: "business" });
});

async function edit(name: string) {
  await waitFor(() => expect(screen.queryByRole("menu")).toBeNull());
  openMenu(name);
  fireEvent.click(screen.getByRole("menuitem", { name: "Edit mapping and rules" }));
  await screen.findByRole("combobox", { name: `Tarnivex status for list List of ${name}` });
}

it("also saves a direction that was taken back after a save without an answer", async () => {
  const { updateBinding } = await show("owner");
  const saving = holdRequests(updateBinding);
  await edit("Repairs");
  for (const direction of ["One-way", "Two-way"]) {
    fireEvent.click(screen.getByRole("button", { name: direction }));
    fireEvent.click(screen.getByRole("button", { name: "Save changes" }));
    await saving(0).fail("NETWORK_ERROR");
  }
  expect(updateBinding).toHaveBeenLastCalledWith("team", "Repairs", { direction: "two_way" });
});

it("confirms the mapping of a stopped sync also if only the direction is changed", async () => {
  const { mapping } = binding("Repairs");
  const { updateBinding } = await show("owner", "active", { lastSyncError: "mapping_invalid" });
  await edit("Repairs");
  fireEvent.click(screen.getByRole("button", { name: "One-way" }));
  fireEvent.click(screen.getByRole("button", { name: "Save changes" }));
  expect(updateBinding).toHaveBeenCalledWith("team", "Repairs", { direction: "import_only", mapping });
});

it("leaves the next board's dialog open when a save ends late, and tells of a late failure", async () => {
  const { updateBinding } = await show("owner");
  const saving = holdRequests(updateBinding);
  for (const end of [() => saving(0).answer(), () => saving(1).fail("INTERNAL_ERROR")]) {
    await edit("Repairs");
    fireEvent.click(screen.getByRole("button", { name: "Save changes" }));
    fireEvent.click(screen.getByRole("button", { name: "Cancel" }));
    await edit("Orders");
    await end();
    expect(screen.getByRole("dialog", { name: "Edit Orders" }).closest("[data-closing]")).toBeNull();
    fireEvent.click(screen.getByRole("button", { name: "Cancel" }));
  }
  expect(screen.getByRole("alert").textContent).toBe("INTERNAL_ERROR");
});

it.each(["Sync now", "Add board"])("offers to reconnect when “%s” shows that the access has ended", async (action) => {
  const { getStatus, listBoards } = await show("owner");
  listBoards.mockImplementation(refuseAccess);
  const { connection } = await getStatus();
  getStatus.mockResolvedValue({ connection: { ...connection, health: "reauth_required" } });
  if (action === "Sync now") {
    openMenu("Repairs");
  }
  fireEvent.click(screen.getByText(action));
  await screen.findByRole("button", { name: "Reconnect Trello", hidden: true });
});
