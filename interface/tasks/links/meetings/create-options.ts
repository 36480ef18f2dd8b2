import { getUserErrorMessage } from "@shared/errors/user-messages";
import { msg } from "@shared/i18n/msg";
import type { CalendarConnection, CalendarProvider } from "@shared/integrations/calendars";
import type { MeetingProvider } from "@shared/integrations/meetings";
import type { Task } from "@shared/productivity/tasks";
import { isOutdatedAccountCode, PROVIDER_CONFIGS } from "../../../core/calendar/providers";
import { connectionsForProvider, needsCalendarReconnect } from "../../../integrations/calendars/connections";
import { hasDueTime } from "../../model/due-dates";

interface ProviderSpec {
  provider: MeetingProvider;
  /** The calendar provider whose accounts can create the meeting. */
  calendar: CalendarProvider;
  createLabel: string;
  connectLabel: string;
}

const PROVIDER_SPECS: readonly ProviderSpec[] = [
  {
    provider: "meet",
    calendar: PROVIDER_CONFIGS.google.connectionProvider,
    createLabel: msg("Create a Google Meet meeting"),
    connectLabel: msg("Connect Google Calendar"),
  },
  {
    provider: "teams",
    calendar: PROVIDER_CONFIGS.outlook.connectionProvider,
    createLabel: msg("Create a Teams meeting"),
    connectLabel: msg("Connect Microsoft Calendar"),
  },
];

/** An entry of the "Add meeting" menu. Its texts still have to be translated. */
export interface MeetingCreateOption {
  id: string;
  provider: MeetingProvider;
  action: "create" | "allow" | "connect" | "disabled";
  label: string;
  connection: CalendarConnection | null;
  hint: string | null;
}

type Dates = Pick<Task, "startDate" | "dueDate">;

export const meetingCreateOptions = (task: Dates, connections: readonly CalendarConnection[]): MeetingCreateOption[] =>
  PROVIDER_SPECS.flatMap((spec) => {
    const { provider, calendar, connectLabel: label } = spec;
    const accounts = connectionsForProvider(connections, calendar);
    return accounts.length > 0
      ? accounts.map((connection) => optionForConnection(spec, connection, task))
      : { id: `connect:${provider}`, provider, action: "connect", label, connection: null, hint: null };
  });

function optionForConnection(spec: ProviderSpec, connection: CalendarConnection, task: Dates): MeetingCreateOption {
  const { provider, createLabel: label } = spec;
  const option = { id: `${provider}:${connection.id}`, provider, label, connection, hint: null };
  const disabled = (hint: string): MeetingCreateOption => ({ ...option, action: "disabled", hint });
  if (needsCalendarReconnect(connection)) {
    return disabled(msg("Reconnect this account in Settings."));
  }
  if (provider === "teams" && !connection.supportsMeetings) {
    return disabled(getUserErrorMessage("MEETING_PROVIDER_UNSUPPORTED_ACCOUNT"));
  }
  if (connection.access === "read") {
    return { ...option, action: "allow", label: msg("Allow creating meetings") };
  }
  return taskHasMeetingTime(task)
    ? { ...option, action: "create" }
    : disabled(getUserErrorMessage("MEETING_TASK_NEEDS_TIME"));
}

const taskHasMeetingTime = ({ startDate, dueDate }: Dates) => hasDueTime(startDate) || hasDueTime(dueDate);

export function classifyMeetingCreateError(code: string): "allow" | "refetch" | "tell" {
  if (code === "CALENDAR_WRITE_ACCESS_REQUIRED") {
    return "allow";
  }
  return code === "MEETING_PROVIDER_UNSUPPORTED_ACCOUNT" || isOutdatedAccountCode(code) ? "refetch" : "tell";
}
