import type { TeamCall, TeamCallParticipant } from "@shared/teams/calls";
import type { Channel } from "@shared/teams/channels";
import type { TeamMember } from "@shared/teams/members";
import { useMemo, useRef } from "react";
import { useTranslation } from "../../base/i18n";
import { buildMemberByUserIdMap, resolveTeamMemberPrimaryLabel } from "../../core/teams/members/display";
import { MemberAvatar } from "../../core/teams/members/member-avatar";
import { useTeamPage } from "../../core/teams/page-context";
import { useResource } from "../../data/resource";
import { formatDateShort } from "../../kit/dates/format";
import { IconButton } from "../../kit/icon-button";
import { DetailPane } from "../../kit/panes/detail-pane";
import { SettingsSetHeading } from "../../kit/settings-rows";
import { IllustratedEmpty } from "../../kit/states/empty-state";
import { StateHeadingContext } from "../../kit/states/state-title";
import { callDetails } from "../session/active-calls";
import { presentInRoster } from "../session/labels";
import { useCopy } from "./use-copy";
import { useVoiceSidebarDismiss } from "./use-sidebar-dismiss";

type Members = ReadonlyMap<string, TeamMember>;

const participantsFromCallRoster = (roster: readonly TeamCallParticipant[], members: Members) =>
  roster
    .map(({ userId, displayName }) => {
      const member = members.get(userId);
      const name = (!member && displayName.trim()) || resolveTeamMemberPrimaryLabel(member ?? { userId });
      return { userId, name, avatarUrl: member?.user?.avatarUrl };
    })
    .sort((one, other) => one.name.localeCompare(other.name));

interface RoomDetailsProps {
  channel: Channel;
  activeCall: TeamCall | undefined;
  onClose: () => void;
}

export function VoiceRoomDetailsSidebar({ channel, activeCall, onClose }: RoomDetailsProps) {
  const { t } = useTranslation();
  const copy = useCopy();
  const paneRef = useRef<HTMLElement>(null);
  useVoiceSidebarDismiss(paneRef, onClose);
  const { members } = useTeamPage();
  const byUserId = useMemo(() => buildMemberByUserIdMap(members), [members]);
  const { name, createdAt } = channel;
  // A channel's record doesn't contain its creator, so this is the person who started the call.
  const createdBy = activeCall && byUserId.get(activeCall.startedByUserId)?.user?.username;
  const copyLabel = t("Copy {{name}}", { name });

  return (
    <DetailPane
      open
      ref={paneRef}
      className="room-details"
      title={t("{{name}} room details", { name })}
      caption={t("Room details")}
      closeLabel={t("Close room details")}
      onClose={onClose}
    >
      <section aria-label={t("Room")}>
        <SettingsSetHeading
          trailing={
            <IconButton icon="copy" label={copyLabel} title onClick={() => copy(name, t("Channel name copied"))} />
          }
        >
          {t("Room")}
        </SettingsSetHeading>
        <p className="room-details__name">{name}</p>
      </section>
      <section aria-label={t("About")}>
        <SettingsSetHeading>{t("About")}</SettingsSetHeading>
        <dl>
          {createdBy && (
            <>
              <dt>{t("Created by")}</dt>
              <dd>{createdBy}</dd>
            </>
          )}
          <dt>{t("Created")}</dt>
          <dd>
            <time dateTime={createdAt}>{formatDateShort(createdAt)}</time>
          </dd>
        </dl>
      </section>
      <VoiceRoomParticipantsSection activeCall={activeCall} members={byUserId} />
    </DetailPane>
  );
}

function VoiceRoomParticipantsSection({ activeCall, members }: { activeCall: TeamCall | undefined; members: Members }) {
  const { t } = useTranslation();
  const { data } = useResource(callDetails, activeCall ?? null);
  const participants = participantsFromCallRoster(presentInRoster(data?.participants), members);
  return (
    <section aria-label={t("Participants")}>
      <SettingsSetHeading>
        {t("Participants")} <span className="num">{participants.length}</span>
      </SettingsSetHeading>
      {participants.length === 0 ? (
        <StateHeadingContext value="h3">
          <IllustratedEmpty
            compact
            align="start"
            icon="volume"
            title={t("No participants yet")}
            hint={t("When someone joins this room, they will appear here.")}
          />
        </StateHeadingContext>
      ) : (
        <ul aria-label={t("Participants")}>
          {participants.map(({ userId, name, avatarUrl }) => (
            <li key={userId}>
              <MemberAvatar seed={userId} name={name} avatarUrl={avatarUrl} />
              <span className="clip">{name}</span>
            </li>
          ))}
        </ul>
      )}
    </section>
  );
}
