import type { JoinTeamCallResponse } from "@shared/teams/calls";
import { useSearchParams } from "react-router";
import { useTranslation } from "../../base/i18n";
import { useTeamCall } from "../../core/calls/team-call";
import { useTeamPage } from "../../core/teams/page-context";
import { Button } from "../../kit/button";
import { IconButton } from "../../kit/icon-button";
import { PageHeader } from "../../kit/page/page-header";
import { RdIcon } from "../../kit/rd-icon";
import { CallClock } from "../session/call-clock";
import { participantCountLabel, presentInRoster, resolveInCallHeadcount } from "../session/labels";

export function TeamVoiceWindowBar() {
  const { session } = useTeamCall();
  return session ? <TeamVoiceCallWindowBar session={session} /> : <VoiceLobbyBar />;
}

function TeamVoiceCallWindowBar({ session }: { session: JoinTeamCallResponse }) {
  const { t } = useTranslation();
  const { channelName, participantCount, voiceChatOpen, toggleVoiceChat } = useTeamCall();
  const headcount = resolveInCallHeadcount(participantCount, presentInRoster(session.participants).length);
  return (
    <PageHeader
      titleIcon="volume"
      title={<span className="clip">{channelName}</span>}
      meta={
        <>
          {participantCountLabel(headcount)} · <CallClock startedAt={session.call.startedAt} />
        </>
      }
      actions={
        <>
          <InviteButton />
          <IconButton
            icon="message"
            label={voiceChatOpen ? t("Hide channel chat") : t("Open chat")}
            size="md"
            onClick={toggleVoiceChat}
          />
        </>
      }
    />
  );
}

function VoiceLobbyBar() {
  const { t } = useTranslation();
  const [query] = useSearchParams();
  const channel = useTeamPage().channels.find(({ id, kind }) => id === query.get("channel") && kind === "voice");
  return (
    <PageHeader
      titleIcon="volume"
      title={<span className="clip">{channel?.name ?? t("Voice")}</span>}
      actions={<InviteButton />}
    />
  );
}

function InviteButton() {
  const { t } = useTranslation();
  const { showInvite, openInvite } = useTeamPage();
  return (
    showInvite && (
      <Button variant="ghost" size="sm" onClick={openInvite}>
        <RdIcon name="userplus" size="sm" />
        {t("Invite")}
      </Button>
    )
  );
}
