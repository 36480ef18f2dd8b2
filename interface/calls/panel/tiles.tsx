import { isTrackReference, type TrackReferenceOrPlaceholder, useTracks, VideoTrack } from "@livekit/components-react";
import { type Participant, Track } from "livekit-client";
import { type ReactNode, useMemo } from "react";
import { useTranslation } from "../../base/i18n";
import { MemberAvatar } from "../../core/teams/members/member-avatar";
import { useTeamPage } from "../../core/teams/page-context";
import { classNames } from "../../kit/class-names";
import { buildMentionAvatarLookup } from "../../kit/mentions/people";
import { RdIcon } from "../../kit/rd-icon";
import { formatCallParticipantLabel } from "../session/labels";
import {
  useParticipantMicOff,
  useParticipantName,
  useParticipantSpeaking,
  useParticipantValue,
} from "./use-participant";

type Variant = "grid" | "filmstrip";

const CAMERAS = [{ source: Track.Source.Camera, withPlaceholder: true }];
/** Only update when participants or tracks are added or removed. Each tile follows its own state. */
const ON_COMING_AND_GOING = { onlySubscribed: false, updateOnlyOn: [] };

const compareParticipants = (one: Participant, other: Participant) =>
  Number(other.isLocal) - Number(one.isLocal) || (one.name || one.identity).localeCompare(other.name || other.identity);

function resolveTileCountKey(count: number, variant: Variant): string {
  if (variant === "filmstrip") {
    return variant;
  }
  return count > 4 ? "many" : String(Math.max(count, 1));
}

/** `children` are shown before the tiles. */
export function VoiceStageTiles({ variant = "grid", children }: { variant?: Variant; children?: ReactNode }) {
  const { t } = useTranslation();
  const { members } = useTeamPage();
  const avatars = useMemo(() => buildMentionAvatarLookup(members), [members]);
  const cameras = useTracks(CAMERAS, ON_COMING_AND_GOING);
  const countKey = resolveTileCountKey(cameras.length, variant);
  return (
    <section
      className="call-tiles"
      data-count={countKey}
      aria-label={t("Participants in call")}
      tabIndex={countKey === "many" || countKey === "filmstrip" ? 0 : undefined}
    >
      {children}
      {cameras
        .toSorted((one, other) => compareParticipants(one.participant, other.participant))
        .map((camera) => (
          <VoiceStageTile
            key={camera.participant.identity}
            camera={camera}
            avatarUrl={avatars.get(camera.participant.identity)}
          />
        ))}
    </section>
  );
}

function VoiceStageTile({ camera, avatarUrl }: { camera: TrackReferenceOrPlaceholder; avatarUrl: string | undefined }) {
  const { t } = useTranslation();
  const { participant } = camera;
  const displayName = useParticipantName(participant);
  const isCameraOn = useParticipantValue(participant, ({ isCameraEnabled }) => isCameraEnabled);
  const isMicOff = useParticipantMicOff(participant);
  const isSpeaking = useParticipantSpeaking(participant);
  return (
    <div className={classNames("call-tile", isSpeaking && "is-speaking")}>
      {isCameraOn && isTrackReference(camera) ? (
        <VideoTrack trackRef={camera} />
      ) : (
        <MemberAvatar seed={participant.identity} name={displayName} avatarUrl={avatarUrl} />
      )}
      <div className="call-label">
        {isMicOff && (
          <span className="call-label__muted" role="img" title={t("Muted")}>
            <RdIcon name="micoff" size="sm" />
          </span>
        )}
        <span className="clip">{formatCallParticipantLabel({ displayName, isLocal: participant.isLocal })}</span>
      </div>
    </div>
  );
}
