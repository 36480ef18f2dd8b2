import { compareClientVersions } from "@shared/updates";
import { useEffect, useMemo } from "react";
import { createStateCell, useStateCell } from "../../base/state-cell";
import { readStoredText, writeStoredText } from "../../base/stored-text";
import { CHANGELOG_RELEASES, type ChangelogRelease } from "./releases";

/** Shared by all users of this device. */
export const WHATS_NEW_STORAGE_KEY = "tarnivex.whatsNew.lastSeenVersion";

export const parseSemver = (text: string | null | undefined): string | null =>
  text?.match(/\d+\.\d+\.\d+/)?.[0] ?? null;

/** The releases after the one last seen, up to the one that runs; null if there are none. */
export function resolveWhatsNewUnseen(
  current: string | null,
  lastSeen: string | null,
  all: readonly ChangelogRelease[],
): { releases: ChangelogRelease[]; hasMajor: boolean } | null {
  if (!current || !lastSeen) {
    return null;
  }
  const releases = all.filter(
    ({ version }) => compareClientVersions(version, lastSeen) === 1 && compareClientVersions(version, current) !== 1,
  );
  return releases.length > 0 ? { releases, hasMajor: releases.some(({ major }) => major) } : null;
}

interface WhatsNewSnapshot {
  current: string | null;
  lastSeen: string | null;
  dialogOpen: boolean;
}

const whatsNew = createStateCell<WhatsNewSnapshot>({ current: null, lastSeen: null, dialogOpen: false });
let versionAsked = false;

async function loadWhatsNewVersion(): Promise<void> {
  if (versionAsked || !window.app?.getVersion) {
    return;
  }
  versionAsked = true;
  // Without a version, nothing counts as unseen.
  const current = parseSemver(await window.app.getVersion().catch(() => null));
  const stored = parseSemver(readStoredText(WHATS_NEW_STORAGE_KEY));
  if (current && !stored) {
    writeStoredText(WHATS_NEW_STORAGE_KEY, current);
  }
  whatsNew.set({ current, lastSeen: stored ?? current });
}

function markSeen(): void {
  const { current } = whatsNew.get();
  if (current) {
    writeStoredText(WHATS_NEW_STORAGE_KEY, current);
    whatsNew.set({ lastSeen: current });
  }
}

function openDialog(): void {
  markSeen();
  whatsNew.set({ dialogOpen: true });
}

const closeDialog = (): void => whatsNew.set({ dialogOpen: false });

export function useWhatsNew() {
  useEffect(() => void loadWhatsNewVersion(), []);
  const { current, lastSeen, dialogOpen } = useStateCell(whatsNew);
  const unseen = useMemo(() => resolveWhatsNewUnseen(current, lastSeen, CHANGELOG_RELEASES), [current, lastSeen]);
  return { current, unseen, hasUnseen: unseen !== null, dialogOpen, openDialog, closeDialog, markSeen };
}
