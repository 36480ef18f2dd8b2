import type { NamesOf } from "../requests";

export const integrationsNames: NamesOf<"integrations"> = {
  linkDriveFileToTask: true,
  unlinkDriveFileFromTask: true,
  linkDriveFileToMessage: true,
  unlinkDriveFileFromMessage: true,
  linkDriveFileToLibrary: true,
  unlinkDriveFileFromLibrary: true,
  listCalendarConnections: true,
  connectCalendar: true,
  cancelCalendarConnect: true,
  disconnectCalendarConnection: true,
  listConnectionCalendars: true,
  updateConnectionCalendarSelection: true,
  listConnectionCalendarEvents: true,
  importConnectionCalendarEvents: true,
};
