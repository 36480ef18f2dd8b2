import { useEffect, useState } from "react";
import { useSearchParams } from "react-router";
import { parseWorkspaceDataScope } from "../../app/routes/scope";
import { useTranslation } from "../../base/i18n";
import { readStoredText, writeStoredText } from "../../base/stored-text";
import { useNotificationDismissals } from "../../core/inbox/dismissals";
import { useNotifications } from "../../core/inbox/notification-provider";
import { countUnread } from "../../core/inbox/store";
import { useTeams } from "../../core/teams/context";
import { useToast } from "../../kit/toasts/toast-provider";
import { filterTeamNotifications } from "../team-filters";
import { InboxView } from "./view";

const SEEN_KEY = "tarnivex.inbox.seen";

export function InboxPage() {
  const [params] = useSearchParams();
  const teamId = params.get("team");
  return parseWorkspaceDataScope(params.get("scope")) === "teams" ? (
    <TeamsInboxView key={teamId} teamId={teamId} />
  ) : (
    <PersonalInboxView />
  );
}

function PersonalInboxView() {
  const { t } = useTranslation();
  const { toast } = useToast();
  const { notifications, unreadCount, isLoading, markAllRead } = useNotifications();
  const { dismissAll } = useNotificationDismissals();
  const [isFirstUse] = useState(() => readStoredText(SEEN_KEY) !== "1");
  useEffect(() => {
    if (!isLoading) {
      writeStoredText(SEEN_KEY, "1");
    }
  }, [isLoading]);

  async function clearAll() {
    const isCleared = await dismissAll();
    if (isCleared) {
      toast.success(t("All notifications cleared"));
    }
    return isCleared;
  }

  return (
    <InboxView
      title={t("Inbox")}
      notifications={notifications}
      unreadCount={unreadCount}
      isFirstUse={isFirstUse}
      onMarkAllRead={markAllRead}
      onClearAll={clearAll}
    />
  );
}

/** The inbox of one team, or of all teams if `teamId` is null. */
function TeamsInboxView({ teamId }: { teamId: string | null }) {
  const { t } = useTranslation();
  const { notifications, markRead } = useNotifications();
  const { dismissWithUndo } = useNotificationDismissals();
  const team = useTeams().teams.find(({ id }) => id === teamId);
  const ofTeam = filterTeamNotifications(notifications, teamId);
  return (
    <InboxView
      title={team ? t("{{name}} inbox", { name: team.name }) : t("Team inbox")}
      notifications={ofTeam}
      unreadCount={countUnread(ofTeam)}
      onMarkAllRead={() => Promise.all(ofTeam.filter(({ readAt }) => !readAt).map(({ id }) => markRead(id)))}
      onClearAll={async () => {
        dismissWithUndo(ofTeam.map(({ id }) => id));
        return true;
      }}
    />
  );
}
