import type { TeamMember } from "@shared/teams/members";
import type { TeamMemberPresenceStatus } from "@shared/teams/presence";
import { type ReactNode, useRef } from "react";
import { createPortal } from "react-dom";
import { useTranslation } from "../../../base/i18n";
import { Button } from "../../../kit/button";
import { formatDateShort } from "../../../kit/dates/format";
import { OWN_EVENTS } from "../../../kit/floating/own-events";
import { memberHandle } from "./display";
import { MemberAvatar } from "./member-avatar";
import { mentionPopoverStyle, useMentionPopoverAnchor } from "./mention-card";
import { MemberRoleChips } from "./role-chips";
import { memberRoleLabels } from "./role-labels";
import { useMembersTab } from "./use-members-tab";
import "../../../kit/layers.css";
import "../../../kit/floating/popover.css";
import "./member-popover.css";

interface MentionCardProps {
  open: boolean;
  anchorRect: DOMRect | null;
  displayName: string;
  onClose: () => void;
}

interface TeamMemberPopoverProps extends MentionCardProps {
  /** Undefined if the person isn't in the team. */
  member?: TeamMember | undefined;
  roleLabels?: readonly string[];
  presenceStatus?: TeamMemberPresenceStatus;
  canMentionInChannel: boolean;
  onMentionInChannel?: (username: string) => void;
}

export function TeamMemberPopover({
  member,
  roleLabels,
  presenceStatus,
  canMentionInChannel,
  onMentionInChannel,
  ...card
}: TeamMemberPopoverProps) {
  const { t } = useTranslation();
  const { displayName } = card;
  const seed = member?.userId ?? displayName;
  const username = member?.user?.username;
  return (
    <MentionCard {...card}>
      <div className="member-card__person">
        <MemberAvatar
          size="lg"
          seed={seed}
          name={displayName}
          avatarUrl={member?.user?.avatarUrl}
          presenceStatus={presenceStatus}
        />
        <div>
          <p className="member-card__name clip">{displayName}</p>
          <p className="member-card__fact clip">{memberHandle(username, seed)}</p>
          {member && (
            <p className="member-card__fact">
              {t("Joined {{joinedLabel}}", { joinedLabel: formatDateShort(member.joinedAt) })}
            </p>
          )}
        </div>
      </div>
      {member && (
        <>
          <MemberRoleChips labels={roleLabels ?? memberRoleLabels(member.role, member.customRoleIds)} />
          <div className="member-card__actions">
            {canMentionInChannel && username && (
              <Button size="sm" onClick={() => onMentionInChannel?.(username)}>
                {t("Mention", { context: "action" })}
              </Button>
            )}
            <ViewInMembersButton userId={member.userId} onClose={card.onClose} />
          </div>
        </>
      )}
    </MentionCard>
  );
}

function ViewInMembersButton({ userId, onClose }: { userId: string; onClose: () => void }) {
  const { t } = useTranslation();
  const openMembers = useMembersTab();
  return (
    openMembers && (
      <Button
        size="sm"
        onClick={() => {
          onClose();
          openMembers(userId);
        }}
      >
        {t("View in Members")}
      </Button>
    )
  );
}

/** The frame of the card that opens after a click on a mention. */
export function MentionCard({
  open,
  anchorRect,
  displayName,
  onClose,
  children,
}: MentionCardProps & { children: ReactNode }) {
  const { t } = useTranslation();
  const panelRef = useRef<HTMLDivElement>(null);
  const position = useMentionPopoverAnchor(open, anchorRect, onClose, panelRef);
  return (
    position &&
    createPortal(
      <div
        {...OWN_EVENTS}
        ref={panelRef}
        className="ui-popover ui-floating ui-popover--dialog member-card"
        role="dialog"
        aria-label={t("{{name}} profile", { name: displayName })}
        style={mentionPopoverStyle(position)}
      >
        {children}
      </div>,
      document.body,
    )
  );
}
