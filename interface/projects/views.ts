import { msg } from "@shared/i18n/msg";
import { PROJECT_VIEWS, type ProjectView } from "@shared/links/routes";
import type { RdIconName } from "../kit/rd-icon";

export const resolveProjectView = (raw: string | null, updatesAvailable: boolean): ProjectView =>
  PROJECT_VIEWS.find((view) => view === raw && (updatesAvailable || view !== "updates")) ?? "overview";

export const VIEW_OPTIONS: Readonly<Record<ProjectView, { label: string; icon: RdIconName }>> = {
  overview: { label: msg("Overview"), icon: "folder" },
  tasks: { label: msg("Tasks"), icon: "list" },
  board: { label: msg("Board"), icon: "board" },
  timeline: { label: msg("Timeline"), icon: "timeline" },
  updates: { label: msg("Updates"), icon: "megaphone" },
};
