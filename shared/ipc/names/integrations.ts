import type { NamesOf } from "../requests";

export const integrationsNames: NamesOf<"integrations"> = {
  linkDriveFileToTask: "service",
  unlinkDriveFileFromTask: "service",
  linkDriveFileToMessage: "service",
  unlinkDriveFileFromMessage: "service",
  linkDriveFileToLibrary: "service",
  unlinkDriveFileFromLibrary: "service",
  listCalendarConnections: "service",
  connectCalendar: "main",
  cancelCalendarConnect: "main",
  disconnectCalendarConnection: "service",
  listConnectionCalendars: "service",
  updateConnectionCalendarSelection: "service",
  listConnectionCalendarEvents: "service",
  importConnectionCalendarEvents: "service",
};
