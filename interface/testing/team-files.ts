import type { TeamFile } from "@shared/teams/files";

export const aTeamFile = (more: Partial<TeamFile> = {}): TeamFile => ({
  id: more.name ?? "file",
  teamId: "docks",
  name: "file.txt",
  sizeBytes: 1,
  mimeType: "text/plain",
  url: "https://service.test/",
  previewUrl: null,
  uploadedByUserId: "priya",
  uploadedByDisplayName: "Priya Nair",
  createdAt: "2026-01-05T08:00:00.000Z",
  canDelete: true,
  origin: { source: "library" },
  ...more,
});
