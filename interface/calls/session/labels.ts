import type { TeamCallParticipant } from "@shared/teams/calls";
import { t } from "../../base/i18n";

interface Named {
  name?: string | undefined;
  isLocal: boolean;
}

export const resolveCallParticipantDisplayName = ({ name, isLocal }: Named): string =>
  name?.trim() || (isLocal ? "You" : "Someone");

export function formatCallParticipantLabel({ displayName, isLocal }: { displayName: string; isLocal: boolean }) {
  if (!isLocal) {
    return displayName;
  }
  return displayName === "You" ? t("You") : `${displayName} (You)`;
}

export function formatCallClock(startedAt: string, nowMs: number): string {
  const elapsed = Math.max(0, Math.floor((nowMs - Date.parse(startedAt)) / 1000) || 0);
  const [hours, minutes, seconds] = [Math.floor(elapsed / 3600), Math.floor(elapsed / 60) % 60, elapsed % 60];
  const units = hours > 0 ? [hours, minutes, seconds] : [minutes, seconds];
  return units.map((unit, index) => String(unit).padStart(index === 0 ? 1 : 2, "0")).join(":");
}

export const participantCountLabel = (count: number): string => `${count} in call`;

/** The number of participants in the room, or else the number from joining. At least 1, for the user. */
export const resolveInCallHeadcount = (liveCount: number, snapshotCount: number): number =>
  liveCount || snapshotCount || 1;

/** Leaves out those who have left, and lists each user once. */
export function presentInRoster(roster: readonly TeamCallParticipant[] = []): TeamCallParticipant[] {
  const present = roster.filter(({ leftAt }) => !leftAt);
  return present.filter(({ userId }, index) => present.findIndex((entry) => entry.userId === userId) === index);
}
