import { teamHref } from "@shared/links/routes";
import { resolveUserHandle, resolveUserPrimaryLabel } from "@shared/teams/people";
import { type ComponentProps, useId } from "react";
import { useNavigate } from "react-router";
import { useTranslation } from "../../base/i18n";
import { MemberAvatar } from "../../core/teams/members/member-avatar";
import { MentionCard } from "../../core/teams/members/member-popover";
import { useMentionCard } from "../../core/teams/members/mention-card";
import { RdIcon } from "../../kit/rd-icon";
import { NoteBodyEditor, type NoteBodyProps } from "../editor/lazy-editor";
import type { TeammateMentionScope } from "./teammates";
import "../../kit/menus/menu.css";
import "./personal-note-body.css";

export function PersonalNoteBody({ teammates, ...editor }: NoteBodyProps & { teammates: TeammateMentionScope }) {
  const { userId, onMentionClick, popover } = useMentionCard();
  return (
    <>
      <NoteBodyEditor
        {...editor}
        mentionOptions={teammates}
        hydrateMentionUsers={teammates.mentionScopeUsers}
        onMentionClick={onMentionClick}
      />
      {userId && <NoteMentionPopover {...popover} userId={userId} teammates={teammates} />}
    </>
  );
}

interface NoteMentionPopoverProps extends Omit<ComponentProps<typeof MentionCard>, "displayName" | "children"> {
  userId: string;
  teammates: TeammateMentionScope;
}

function NoteMentionPopover({ userId, teammates, ...card }: NoteMentionPopoverProps) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const headingId = useId();
  const user = teammates.mentionScopeUsers.find(({ id }) => id === userId);
  const name = user ? resolveUserPrimaryLabel(user.displayName, user.username) : userId;
  const teams = teammates.sharedTeamsByUserId.get(userId) ?? [];
  return (
    <MentionCard {...card} displayName={name}>
      <div className="member-card__person">
        <MemberAvatar size="lg" seed={userId} name={name} avatarUrl={user?.avatarUrl} />
        <div>
          <p className="member-card__name clip">{name}</p>
          {user && <p className="member-card__fact clip">{resolveUserHandle(user.username)}</p>}
        </div>
      </div>
      {teams.length > 0 && (
        <section className="shared-teams" aria-labelledby={headingId}>
          <p id={headingId} className="ui-menu__head">
            {t("Know them from")}
          </p>
          {teams.map((team) => (
            <button
              key={team.id}
              type="button"
              className="ui-menu__item"
              onClick={() => {
                card.onClose();
                void navigate(teamHref(team.id));
              }}
            >
              <span className="clip">{team.name}</span>
              <RdIcon name="right" size="sm" />
            </button>
          ))}
        </section>
      )}
    </MentionCard>
  );
}
