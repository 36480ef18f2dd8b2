import type { CalendarConnection } from "@shared/integrations/calendars";
import type { Task } from "@shared/productivity/tasks";
import { useState } from "react";
import { useNavigateWithSettingsReturn } from "../../../core/settings/use-navigate-with-settings-return";
import {
  CALENDAR_SETTINGS_HREF,
  dispatchCalendarConnectionsChanged,
  useCalendarConnections,
} from "../../../integrations/calendars/connections";
import { useCalendarConnectActions } from "../../../integrations/calendars/use-connect-actions";
import { useToast } from "../../../kit/toasts/toast-provider";
import { useTaskStoreActions } from "../../store/context";
import { classifyMeetingCreateError, type MeetingCreateOption, meetingCreateOptions } from "./create-options";
import { hasCreatedMeeting } from "./model";

/** Creates meetings for a task in one of the user's calendar accounts. */
export function useTaskMeetingActions({ task, canEdit }: { task: Task; canEdit: boolean }) {
  const navigate = useNavigateWithSettingsReturn();
  const { toast } = useToast();
  const { createMeeting } = useTaskStoreActions();
  const { connections, hasLoaded, error } = useCalendarConnections(canEdit);
  const { connect, cancelConnect, busyKey, actionError, clearActionError } = useCalendarConnectActions();
  const [creating, setCreating] = useState(false);
  const [pendingCreate, setPendingCreate] = useState<CalendarConnection | null>(null);

  const allow = (connection: CalendarConnection) => connect(connection.provider, connection, { access: "readwrite" });

  async function create(connection: CalendarConnection) {
    setCreating(true);
    const result = await createMeeting(task.id, { connectionId: connection.id });
    setCreating(false);
    if (result.ok) {
      return;
    }
    const outcome = classifyMeetingCreateError(result.code);
    if (outcome === "allow") {
      await allow(connection);
      return;
    }
    toast.error(result.message);
    if (outcome === "refetch") {
      dispatchCalendarConnectionsChanged();
    }
  }

  return {
    options: hasLoaded && !error ? meetingCreateOptions(task, connections) : [],
    creating,
    select({ action, connection }: MeetingCreateOption) {
      if (!connection) {
        navigate(CALENDAR_SETTINGS_HREF);
      } else if (action === "allow") {
        void allow(connection);
      } else if (action === "create" && hasCreatedMeeting(task.meetingLinks)) {
        setPendingCreate(connection);
      } else if (action === "create") {
        void create(connection);
      }
    },
    /** The account for which the user is asked whether to create a second meeting. */
    pendingCreate,
    confirmPending() {
      setPendingCreate(null);
      if (pendingCreate) {
        void create(pendingCreate);
      }
    },
    cancelPending: () => setPendingCreate(null),
    consent: { waiting: busyKey !== null, error: actionError, cancel: cancelConnect, dismissError: clearActionError },
  };
}
