import { msg } from "@shared/i18n/msg";
import type { TemplateKind } from "@shared/productivity/templates";
import type { RdIconName } from "../../kit/rd-icon";

/** In English, to be translated with `t`. */
export const TEMPLATE_KINDS: Record<TemplateKind, { icon: RdIconName; singular: string; plural: string }> = {
  project: { icon: "folder", singular: msg("Project"), plural: msg("Projects") },
  routine: { icon: "repeat", singular: msg("Routine"), plural: msg("Routines") },
  task: { icon: "tasks", singular: msg("Task list"), plural: msg("Task lists") },
};

/** In the order in which they are listed. */
export const KIND_CATEGORIES: readonly TemplateKind[] = ["project", "routine", "task"];
