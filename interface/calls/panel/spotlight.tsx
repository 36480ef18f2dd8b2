import { type TrackReference, useTracks, VideoTrack } from "@livekit/components-react";
import { english } from "@shared/i18n/msg";
import { Track } from "livekit-client";
import { useEffect, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { toggleUserIdList } from "../../core/teams/members/display";
import { MemberAvatar } from "../../core/teams/members/member-avatar";
import { Button } from "../../kit/button";
import { classNames } from "../../kit/class-names";
import { EmptyState } from "../../kit/states/empty-state";
import { VoiceControlButton } from "../session/control-button";
import { leaveFullscreen } from "../session/fullscreen";
import { VoiceStageTiles } from "./tiles";
import { useParticipantName, useParticipantSpeaking } from "./use-participant";
import type { StageFullscreen } from "./use-stage-fullscreen";

const SCREENS = [Track.Source.ScreenShare];
const ONLY_RECEIVED = { onlySubscribed: true, updateOnlyOn: [] };

interface SpotlightProps {
  fullscreen: StageFullscreen;
  onStopShare: () => void;
}

const identityOf = (share: TrackReference) => share.participant.identity;

/** Shows one shared screen large, with all participants below. Without one, only the participants. */
export function TeamCallScreenShareSpotlight({ fullscreen, onStopShare }: SpotlightProps) {
  const { t } = useTranslation();
  const shares = useTracks(SCREENS, ONLY_RECEIVED);
  const [pinned, setPinned] = useState<string | null>(null);
  const [unwatched, setUnwatched] = useState<readonly string[]>([]);
  // If somebody stops sharing and starts again, their screen is shown again.
  const stillSharing = unwatched.filter((identity) => shares.some((share) => identityOf(share) === identity));
  if (stillSharing.length < unwatched.length) {
    setUnwatched(stillSharing);
  }

  const main = shares.find((share) => identityOf(share) === pinned) ?? shares[0];
  const isEmptyFullscreen = fullscreen.isFullscreen && !main;
  useEffect(() => {
    if (isEmptyFullscreen) {
      leaveFullscreen();
    }
  }, [isEmptyFullscreen]);

  if (!main) {
    return <VoiceStageTiles />;
  }
  return (
    <section className="call-spotlight" aria-label={t("Shared screens")}>
      <TeamCallScreenShareStageTile
        key={identityOf(main)}
        share={main}
        isWatching={!unwatched.includes(identityOf(main))}
        fullscreen={fullscreen}
        onStopShare={onStopShare}
        onToggleWatching={() => {
          setUnwatched(toggleUserIdList(unwatched, identityOf(main)));
          leaveFullscreen();
        }}
      />
      <VoiceStageTiles variant="filmstrip">
        {shares
          .filter((share) => share !== main)
          .map((share) => (
            <TeamCallScreenShareThumbnail
              key={identityOf(share)}
              share={share}
              onSelect={() => setPinned(identityOf(share))}
            />
          ))}
      </VoiceStageTiles>
    </section>
  );
}

interface StageTileProps extends SpotlightProps {
  share: TrackReference;
  isWatching: boolean;
  onToggleWatching: () => void;
}

function TeamCallScreenShareStageTile({
  share,
  isWatching,
  fullscreen,
  onToggleWatching,
  onStopShare,
}: StageTileProps) {
  const { t } = useTranslation();
  const { participant } = share;
  const { isLocal } = participant;
  const name = useParticipantName(participant);
  const isSpeaking = useParticipantSpeaking(participant);
  const presenting = isLocal ? t("You are sharing your screen") : `${name} is presenting`;
  return (
    <figure
      className={classNames("call-share", isSpeaking && "is-speaking")}
      aria-label={presenting}
      onDoubleClick={({ target }) => target instanceof Element && !target.closest("button") && fullscreen.toggle()}
    >
      {isLocal || isWatching ? (
        <VideoTrack trackRef={share} />
      ) : (
        <EmptyState
          icon="screen"
          title={english(`${name} is sharing their screen`)}
          action={<Button onClick={onToggleWatching}>{t("Watch stream")}</Button>}
        />
      )}
      {isLocal && (
        <div className="call-share__banner" role="status">
          <span className="clip">{presenting}</span>
          <Button variant="danger" size="sm" onClick={onStopShare}>
            {t("Stop sharing")}
          </Button>
        </div>
      )}
      <div className="call-share__tools">
        <VoiceControlButton
          label={fullscreen.isFullscreen ? t("Exit fullscreen") : t("Fullscreen")}
          glyph={fullscreen.isFullscreen ? "collapse" : "expand"}
          onClick={fullscreen.toggle}
        />
        {!isLocal && isWatching && (
          <VoiceControlButton label={t("Stop watching")} glyph="eyeoff" onClick={onToggleWatching} />
        )}
      </div>
      <div className="call-label">
        <span className="call-live">{t("LIVE")}</span>
        <MemberAvatar seed={participant.identity} name={name} size="xs" />
        <span className="clip">{presenting}</span>
      </div>
    </figure>
  );
}

function TeamCallScreenShareThumbnail({ share, onSelect }: { share: TrackReference; onSelect: () => void }) {
  const { t } = useTranslation();
  const { isLocal } = share.participant;
  const name = useParticipantName(share.participant);
  return (
    <button
      type="button"
      className="call-tile call-tile--screen"
      aria-label={isLocal ? t("Show your shared screen") : english(`Show ${name}'s shared screen`)}
      onClick={onSelect}
    >
      <VideoTrack trackRef={share} />
      <span className="call-label">
        <span className="call-live">{t("LIVE")}</span>
        <span className="clip">{isLocal ? t("Your screen") : english(`${name}'s screen`)}</span>
      </span>
    </button>
  );
}
