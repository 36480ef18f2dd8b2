import { PROJECT_VIEWS, type ProjectView } from "@shared/links/routes";

export const resolveProjectView = (raw: string | null, updatesAvailable: boolean): ProjectView =>
  PROJECT_VIEWS.find((view) => view === raw && (updatesAvailable || view !== "updates")) ?? "overview";
