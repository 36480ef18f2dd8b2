import { parseTextList } from "@shared/common/parse-json";
import { useSyncExternalStore } from "react";
import { createBus } from "../../../base/bus";
import { readStoredText, writeStoredText } from "../../../base/stored-text";
import { togglePinnedSwitcherTeam } from "./order";

const STORAGE_KEYS = {
  pinnedIds: "tarnivex:pinned-switcher-teams",
  orderIds: "tarnivex:ordered-switcher-teams",
};

type SwitcherTeamPrefs = Readonly<Record<keyof typeof STORAGE_KEYS, readonly string[]>>;

const readIds = (key: string) => parseTextList(readStoredText(key));

export const readPinnedSwitcherTeamIds = () => readIds(STORAGE_KEYS.pinnedIds);
export const readSwitcherTeamOrder = () => readIds(STORAGE_KEYS.orderIds);

let snapshot: SwitcherTeamPrefs | undefined;
const changes = createBus();

function getSnapshot(): SwitcherTeamPrefs {
  snapshot ??= { pinnedIds: readPinnedSwitcherTeamIds(), orderIds: readSwitcherTeamOrder() };
  return snapshot;
}

function update(list: keyof SwitcherTeamPrefs, ids: readonly string[]): void {
  snapshot = { ...getSnapshot(), [list]: ids };
  writeStoredText(STORAGE_KEYS[list], JSON.stringify(ids));
  changes.notify();
}

const togglePin = (teamId: string) => update("pinnedIds", togglePinnedSwitcherTeam(getSnapshot().pinnedIds, teamId));

function saveOrder(next: readonly string[] | null): void {
  if (next) {
    update("orderIds", next);
  }
}

/** The pinned teams and their order, stored on this device for the sidebar and the switcher. */
export const useSwitcherTeamPrefs = () => ({
  ...useSyncExternalStore(changes.subscribe, getSnapshot),
  togglePin,
  saveOrder,
});
