export const PROJECT_VIEWS = ["overview", "tasks", "board", "timeline", "updates"] as const;
export type ProjectView = (typeof PROJECT_VIEWS)[number];

export const resolveProjectView = (raw: string | null, updatesAvailable: boolean): ProjectView =>
  PROJECT_VIEWS.find((view) => view === raw && (updatesAvailable || view !== "updates")) ?? "overview";
