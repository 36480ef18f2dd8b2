import { english } from "@shared/i18n/msg";
import { buildTeamChannelCallHref } from "@shared/links/routes";
import type { TeamCall } from "@shared/teams/calls";
import type { Channel } from "@shared/teams/channels";
import { APP_SHARE_ORIGIN } from "../../app/links";
import { t, translateLabels, useTranslation } from "../../base/i18n";
import { callChannelLabel } from "../../core/calls/channel-label";
import { useTeamCall } from "../../core/calls/team-call";
import { Button } from "../../kit/button";
import { classNames } from "../../kit/class-names";
import { SegmentedControl } from "../../kit/fields/segmented-control";
import { RdIcon } from "../../kit/rd-icon";
import { SettingsSetGroup, SettingsSetRow, SettingsSetRowText } from "../../kit/settings-rows";
import { resolveMemberChannelPermissions } from "../../messaging/channels/permissions";
import { useChannelMember } from "../../messaging/channels/use-channel-member";
import { PttKeyCapture } from "../preferences/ptt-key-capture";
import { INPUT_MODE_OPTIONS, useVoiceInputModePref, writePushToTalkKey } from "../preferences/store";
import { useCopy } from "./use-copy";
import { KEEP_VOICE_SIDEBAR_ATTR } from "./use-sidebar-dismiss";

interface RoomProps {
  channel: Channel;
  activeCall: TeamCall | undefined;
}

function resolveVoiceLobbyStatus(activeCall: TeamCall | undefined, canConnect: boolean): string {
  if (activeCall) {
    return activeCall.mode === "video" ? t("A video call is live. Hop in.") : t("A voice call is live. Hop in.");
  }
  return canConnect ? t("No one is here yet.") : t("You don't have permission to join this room.");
}

/** The page of a room without a running call. Leave out `onOpenDetails` if the details are already shown. */
export function VoiceStageIdle({
  channel,
  activeCall,
  onOpenDetails,
}: RoomProps & { onOpenDetails: (() => void) | undefined }) {
  const { t } = useTranslation();
  const copy = useCopy();
  const { isInCall } = useTeamCall();
  const canConnect = resolveMemberChannelPermissions({ channel, ...useChannelMember() }).has("connectVoice");
  const shareUrl = APP_SHARE_ORIGIN + buildTeamChannelCallHref(channel.teamId, channel.id, false);
  return (
    <div className="voice-lobby">
      <span className={classNames("voice-lobby__icon", activeCall && "is-live")}>
        <RdIcon name="volume" size="lg" />
      </span>
      <h2>{channel.name}</h2>
      <p>{resolveVoiceLobbyStatus(activeCall, canConnect)}</p>
      <div className="voice-lobby__actions">
        {canConnect && !isInCall && <ChannelCallBar channel={channel} activeCall={activeCall} />}
        <div>
          <Button variant="ghost" onClick={() => copy(shareUrl, t("Room link copied"))}>
            <RdIcon name="link" size="sm" />
            {english("Copy link")}
          </Button>
          {onOpenDetails && (
            <Button variant="ghost" onClick={onOpenDetails}>
              <RdIcon name="info" size="sm" />
              {english("Room details")}
            </Button>
          )}
        </div>
      </div>
      {canConnect && <MicrophonePrefs />}
    </div>
  );
}

/** The call session has already shown the error. */
const ignoreFailure = (request: Promise<void>) => request.catch(() => {});

function ChannelCallBar({ channel, activeCall }: RoomProps) {
  const { t } = useTranslation();
  const { isConnecting, startCall, joinActiveCall } = useTeamCall();
  const label = callChannelLabel(channel.name);
  if (activeCall) {
    return (
      <Button
        variant="primary"
        disabled={isConnecting}
        onClick={() => ignoreFailure(joinActiveCall(activeCall.id, label))}
      >
        {activeCall.mode === "video" ? t("Join video call") : t("Join voice call")}
      </Button>
    );
  }
  return (
    <div>
      <Button
        variant="primary"
        disabled={isConnecting}
        onClick={() => ignoreFailure(startCall(channel.id, label, "voice"))}
      >
        <RdIcon name="mic" size="sm" />
        {english("Start voice")}
      </Button>
      <Button disabled={isConnecting} onClick={() => ignoreFailure(startCall(channel.id, label, "video"))}>
        <RdIcon name="video" size="sm" />
        {english("Start video")}
      </Button>
    </div>
  );
}

function MicrophonePrefs() {
  const { t } = useTranslation();
  const { inputMode, pttKey, setInputMode } = useVoiceInputModePref();
  const isPtt = inputMode === "ptt";
  return (
    <div className="voice-lobby__prefs" {...{ [KEEP_VOICE_SIDEBAR_ATTR]: "" }}>
      <SettingsSetGroup>
        <SettingsSetRow leading={<RdIcon name="mic" size="sm" />}>
          <SettingsSetRowText
            title={t("Microphone")}
            description={isPtt ? t("Your mic is off until you hold the key") : t("Your mic opens when you speak")}
          />
          <SegmentedControl
            ariaLabel={t("Microphone input mode")}
            options={translateLabels(INPUT_MODE_OPTIONS, t)}
            value={inputMode}
            onChange={setInputMode}
          />
        </SettingsSetRow>
        {isPtt && (
          <SettingsSetRow leading={<RdIcon name="keyboard" size="sm" />}>
            <SettingsSetRowText
              title={t("Push-to-talk key")}
              description={t("Click the key to change it. Also saved in Settings.")}
            />
            <PttKeyCapture pttKey={pttKey} onChange={writePushToTalkKey} />
          </SettingsSetRow>
        )}
      </SettingsSetGroup>
    </div>
  );
}
