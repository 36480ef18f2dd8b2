import type { CalendarConnection, CalendarImportRequest } from "@shared/integrations/calendars";
import { t } from "../../base/i18n";
import { calendarProviderLabel } from "../../core/calendar/providers";
import { dispatchTasksDataChanged } from "../../data/data-events";
import { trackWrite } from "../../data/pending-writes";
import { watchAccount } from "../../data/write-queue";
import { type ImportScope, mergeImportedTasksIntoCaches } from "../store/imported-tasks";
import { isTeamScope, type TaskScope } from "../store/scope";

export const calendarImportScopeFromTaskScope = (scope: TaskScope): ImportScope =>
  isTeamScope(scope) ? { teamId: scope.teamId } : { lifeContext: scope.lifeContext };

type ImportResult = Awaited<ReturnType<typeof window.integrations.importConnectionCalendarEvents>>;

/**
 * Imports the events and adds the tasks to the lists, even if the dialog is closed. Resolves to the message to show.
 */
export async function runCalendarImport(
  { id, provider }: CalendarConnection,
  scope: ImportScope,
  selection: Omit<CalendarImportRequest, keyof ImportScope>,
): Promise<string> {
  const isSameAccount = watchAccount();
  const result = await trackWrite(window.integrations.importConnectionCalendarEvents(id, { ...selection, ...scope }));
  if (isSameAccount() && result.importedCount + result.skippedCount > 0) {
    const reads = await Promise.allSettled(result.taskIds.map((taskId) => window.tasks.get(taskId)));
    const tasks = reads.flatMap((read) => (read.status === "fulfilled" ? [read.value] : []));
    if (isSameAccount()) {
      mergeImportedTasksIntoCaches(scope, tasks);
      dispatchTasksDataChanged({ ...scope, syncFromCache: tasks.length > 0, force: tasks.length === 0 });
    }
  }
  return formatCalendarImportResultMessage(t(calendarProviderLabel(provider)), result);
}

function formatCalendarImportResultMessage(label: string, { importedCount, skippedCount }: ImportResult): string {
  const imported = `Imported ${importedCount} events from ${label}.`;
  if (skippedCount === 0) {
    return imported;
  }
  return importedCount === 0
    ? `${skippedCount} ${label} events were already imported.`
    : `${imported} Skipped ${skippedCount} duplicates.`;
}
