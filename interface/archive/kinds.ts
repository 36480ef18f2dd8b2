/*
 * Defines which kinds of record can be archived and how each is presented. The list of kinds is
 * the root: the union type, the record of looks and the tabs all derive from it, so they can't
 * drift apart.
 */
import { msg } from "@shared/i18n/msg";
import { ROUTINES_LIBRARY_HREF } from "@shared/links/personal-items";
import type { RdIconName } from "../kit/rd-icon";

/**
 * The order here is also the order of the tabs after "All". A kind added here fails to compile
 * until it has a look below and a source in `ARCHIVE_SOURCES`.
 */
export const ARCHIVE_KINDS = ["task", "project", "goal", "habit", "routine"] as const;
export type ArchiveKind = (typeof ARCHIVE_KINDS)[number];
export type ArchiveTab = "all" | ArchiveKind;

interface ArchiveKindLook {
  singular: string;
  plural: string;
  icon: RdIconName;
  /** The address of the page for this kind. */
  href: string;
  emptyHint: string;
}

/**
 * The texts are stored untranslated and go through `t` where they are shown, because this object
 * is built only once, when the module loads.
 */
export const ARCHIVE_KIND_LOOKS: Readonly<Record<ArchiveKind, ArchiveKindLook>> = {
  task: {
    singular: msg("Task"),
    plural: msg("Tasks"),
    icon: "tasks",
    href: "/home/tasks",
    emptyHint: msg("Archive tasks from Tasks when you want to hide them without deleting."),
  },
  project: {
    singular: msg("Project"),
    plural: msg("Projects"),
    icon: "folder",
    href: "/home/projects",
    emptyHint: msg("Archive projects when they are finished but you want to keep the record."),
  },
  goal: {
    singular: msg("Goal"),
    plural: msg("Goals"),
    icon: "target",
    href: "/home/goals",
    emptyHint: msg("Archive goals from the Goals page when you want to hide them without deleting."),
  },
  habit: {
    singular: msg("Habit"),
    plural: msg("Habits"),
    icon: "flame",
    href: "/home/habits",
    emptyHint: msg("Archive habits from the Habits page when you want to pause tracking without deleting."),
  },
  routine: {
    singular: msg("Routine"),
    plural: msg("Routines"),
    icon: "repeat",
    href: ROUTINES_LIBRARY_HREF,
    emptyHint: msg("Archive routines from the Routines page when you want to hide them without deleting."),
  },
};

export const ARCHIVE_TABS: readonly { id: ArchiveTab; label: string }[] = [
  { id: "all", label: msg("All") },
  ...ARCHIVE_KINDS.map((id) => ({ id, label: ARCHIVE_KIND_LOOKS[id].plural })),
];

/**
 * Null, an unknown word and "all" itself match no kind and end in the fallback. The comparison is
 * exact, so "task" opens its tab but "Task" gives "all".
 */
export const parseArchiveTab = (raw: string | null): ArchiveTab => ARCHIVE_KINDS.find((kind) => kind === raw) ?? "all";
