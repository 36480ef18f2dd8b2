// @vitest-environment jsdom
import { DOMAINS } from "@shared/api/domains";
import type { Domain } from "@shared/api/operation";
import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterAll, beforeAll, expect, it, vi } from "vitest";
import { findPerson, findTeamNamed, HARBOUR_CYCLES, MAJA, SPRING_LAUNCH } from "../local-service/seeds/people";
import { type RunningService, startService } from "../local-service/server";
import { signedInAs } from "../local-service/testing";
import { callOperation } from "../main/api/client";
import { clearClientDataCaches } from "./data/client-caches";
import { App } from "./start/app";
import { installBridge } from "./testing/bridge";
import { settle } from "./testing/slow-network";
import { pressWhenShown } from "./testing/steps";
// Loaded here, because that can take longer than a test waits for the first form.
import "./shell/routes/authenticated-routes";
import "./teams/page/team-detail-page";
import "./teams/roles/settings-page";

// The client of the service runs without its process here.
vi.mock("electron", () => ({ session: {} }));

/** Each is a visit of a form. `SEEDS="4 5 6"` plays others. */
const { SEEDS = "3 5 6" } = process.env;

const TABLES: Domain[] = await Promise.all(Object.values(DOMAINS).map((load) => load()));

let running: RunningService;
let seed = 0;
let losesAnswers = false;
let underWay = 0;

function random(): number {
  seed = (seed * 48_271) % 2_147_483_647;
  return seed / 2_147_483_647;
}
const pick = <Item,>(items: readonly Item[]) => items[Math.floor(random() * items.length)];

/** Some writes fail while `losesAnswers`, most of them after the service has stored them. */
async function sendUnreliably(send: () => Promise<unknown>): Promise<unknown> {
  const isLost = losesAnswers && random() < 0.5;
  const failure = { code: pick(["NETWORK_ERROR", "INTERNAL_ERROR"]), message: "" };
  if (isLost && random() < 0.3) {
    throw failure;
  }
  const answer = await send();
  if (isLost) {
    throw failure;
  }
  return answer;
}

beforeAll(async () => {
  running = await startService();
  installBridge({}, findPerson(running.service, MAJA));
  const config = signedInAs(running, MAJA);
  for (const { name: domain, operations } of TABLES) {
    const requests = Object.entries(operations).map(([name, operation]) => [
      name,
      async (...args: unknown[]) => {
        const send = () => callOperation(config, operation, args);
        underWay += 1;
        try {
          return await (operation.route.startsWith("GET") ? send() : sendUnreliably(send));
        } catch (failure) {
          throw { ...normalizeAuthIpcError(failure) };
        } finally {
          underWay -= 1;
        }
      },
    ]);
    Reflect.set(window, domain, { ...Reflect.get(window, domain), ...Object.fromEntries(requests) });
  }
  // Without motion, closed menus and dialogs are gone at once.
  vi.stubGlobal("matchMedia", (query: string) => ({
    matches: query.includes("reduced-motion"),
    addEventListener() {},
    removeEventListener() {},
  }));
});
afterAll(() => running.stop());

async function allAnswered() {
  for (let quiet = 0; quiet < 3; quiet = underWay > 0 ? 0 : quiet + 1) {
    await settle();
  }
}

const idOfTeam = (name: string) => findTeamNamed(running.service, name).id;
const TITLES = ["Organiser", "Tide"];

interface Scene {
  route: () => string | Promise<string>;
  open: () => Promise<unknown>;
  save?: string;
  /** The controls and options that are used, by name. */
  uses: RegExp;
  /** What the form shows of the record. */
  shows: string;
}

const SCENES: Record<string, Scene> = {
  role: {
    route: () => `/home/teams/${idOfTeam(SPRING_LAUNCH)}?settings=roles`,
    open: async () => fireEvent.click(await screen.findByText(new RegExp(TITLES.join("|")))),
    uses: /^(Role name|Administrator|Speak access)/,
    shows: "input, [aria-checked=true], .tri-state [aria-pressed=true]",
  },
  "guest's access": {
    route: () => `/home/teams/${idOfTeam(SPRING_LAUNCH)}?tab=members`,
    async open() {
      fireEvent.contextMenu(await screen.findByText("@aiko"));
      await pressWhenShown(/^Manage guest access/, "menuitem");
    },
    save: "Save access",
    uses: /general|Add Channels|View only|Comment/,
    shows: "li, [aria-checked=true], input:checked",
  },
  goal: {
    route: () => "/home/goals",
    async open() {
      fireEvent.click((await screen.findAllByRole("button", { name: "More actions" }))[0] ?? document);
      await pressWhenShown("Edit goal", "menuitem");
    },
    uses: /^(Title|Description|Milestone 1|Add milestone|Reorder)/,
    shows: "input, textarea",
  },
  automation: {
    async route() {
      const rootTeamId = idOfTeam(HARBOUR_CYCLES);
      const { items } = await window.automations.listRules(rootTeamId, {});
      return `/company/${rootTeamId}/automations/${items.find(({ trigger }) => trigger.kind !== "schedule.recurring")?.id}`;
    },
    open: () => screen.findByLabelText("Automation name"),
    uses: /^(Automation name|Add another|Change the priority|Set)/,
    shows: ".builder__name, .flow-card",
  },
};

const form = () => screen.queryByRole("dialog") ?? screen.getByRole("main");
const isText = (control: Element): control is HTMLInputElement =>
  control.matches("textarea, input:not([type=checkbox], [type=radio])");
function nameOf(control: Element): string {
  const group = control.closest(".ui-seg")?.ariaLabel ?? "";
  const label = control instanceof HTMLInputElement && control.labels?.[0]?.textContent;
  return `${group} ${control.ariaLabel || label || control.textContent}`.trim();
}

const openOptions = () => [...screen.queryAllByRole("option"), ...screen.queryAllByRole("menuitem")];

/** Uses one of these controls, and then the menu that it may open. Returns what it did. */
async function edit(uses: RegExp, controls: Element[]): Promise<string> {
  const control = pick(controls.filter((one) => uses.test(nameOf(one)) && !one.matches(":disabled")));
  if (!control) {
    return "";
  }
  const name = nameOf(control);
  const value = pick(TITLES);
  const key = pick(["ArrowUp", "ArrowDown"]);
  if (isText(control)) {
    await settle(() => fireEvent.change(control, { target: { value } }));
    return `${name} = ${value}`;
  }
  const isMoved = control.hasAttribute("aria-keyshortcuts");
  await settle(() => (isMoved ? fireEvent.keyDown(control, { key, altKey: true }) : fireEvent.click(control)));
  const options = openOptions();
  return options.length > 0 ? `${name} > ${await edit(uses, options)}` : `${name} ${isMoved ? key : ""}`;
}

it.each(Object.entries(SCENES))("stores what the form shows: %s", async (_, scene) => {
  const read = () =>
    [...form().querySelectorAll(scene.shows)].map((one) => (isText(one) ? one.value : nameOf(one))).filter(Boolean);
  async function load() {
    cleanup();
    clearClientDataCaches();
    location.hash = await scene.route();
    render(<App />);
    await scene.open();
    await allAnswered();
  }
  for (const first of SEEDS.split(" ")) {
    seed = Number(first);
    const done = [`SEEDS=${first}`];
    await load();
    let saved: string[] | null = null;
    for (let saves = 0; saves < 3; saves += 1) {
      for (let edits = 0; edits < 3; edits += 1) {
        done.push(await edit(scene.uses, [...form().querySelectorAll("input, textarea, button")]));
      }
      const button = screen.getByRole<HTMLButtonElement>("button", { name: scene.save ?? "Save changes" });
      const shown = read();
      losesAnswers = true;
      fireEvent.click(button);
      await allAnswered();
      losesAnswers = false;
      const isSaved = !button.isConnected || button.disabled;
      saved = isSaved ? shown : null;
      done.push(isSaved ? "SAVED" : "FAILED");
      if (!button.isConnected) {
        break;
      }
    }
    if (saved) {
      await load();
      expect.soft(read(), done.join(", ")).toEqual(saved);
    }
  }
});
