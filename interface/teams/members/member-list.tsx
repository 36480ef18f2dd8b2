import type { TeamMember } from "@shared/teams/members";
import type { TeamMemberPresenceStatus } from "@shared/teams/presence";
import { isProtectedAppointedOwner } from "@shared/teams/roles";
import { memo, useCallback, useEffect, useId, useRef, useState } from "react";
import { useSearchParams } from "react-router";
import { useAddressWriter, withParams } from "../../base/address-writer";
import { useTranslation } from "../../base/i18n";
import { memberHandle, resolveTeamMemberPrimaryLabel } from "../../core/teams/members/display";
import { MemberAvatar } from "../../core/teams/members/member-avatar";
import { MemberRoleChips } from "../../core/teams/members/role-chips";
import { memberRoleLabels } from "../../core/teams/members/role-labels";
import { useTeamPresence } from "../../core/teams/presence";
import { Chip } from "../../kit/chip";
import { classNames } from "../../kit/class-names";
import { formatDateShort } from "../../kit/dates/format";
import { IconButton } from "../../kit/icon-button";
import { ContextMenu } from "../../kit/menus/context-menu";
import { WindowedList } from "../../kit/rows/windowed-list";
import { type MemberAction, type MembersViewer, memberMenuItems } from "./member-actions";
import "../../kit/rows/table-rows.css";
import "./member-rows.css";

const HIGHLIGHT_MS = 3000;
const ROWS_IN_SIGHT = 14;

interface MemberListProps {
  members: readonly TeamMember[];
  viewer: MembersViewer;
  actions: Record<MemberAction, (member: TeamMember) => void>;
}

type Point = { x: number; y: number };

const userIdOf = ({ userId }: TeamMember) => userId;

export function MemberList({ members, viewer, actions }: MemberListProps) {
  const { t } = useTranslation();
  const { getPresence } = useTeamPresence();
  const highlightedId = useSearchParams()[0].get("member");
  const [menu, setMenu] = useState<(Point & { userId: string }) | null>(null);
  const buttonRef = useRef<HTMLElement>(null);
  const showMenu = useCallback((userId: string, button: HTMLElement | null, point: Point | null) => {
    buttonRef.current = button;
    setMenu(point && { userId, ...point });
  }, []);
  const menuMember = menu && members.find(({ userId }) => userId === menu.userId);
  if (menu && !menuMember) {
    setMenu(null);
  }
  function closeMenu() {
    setMenu(null);
    if (document.activeElement?.closest('[role="menu"]')) {
      buttonRef.current?.focus();
    }
  }
  return (
    <div className="member-rows">
      <div className="member-row table-head" aria-hidden="true">
        <span>{t("Name", { context: "person" })}</span>
        <span data-label="Role">{t("Role")}</span>
        <span data-label="Joined">{t("Joined")}</span>
        <span data-label="Status">{t("Status")}</span>
      </div>
      <WindowedList
        items={members}
        getId={userIdOf}
        keptId={highlightedId}
        initialRows={ROWS_IN_SIGHT}
        label={t("Members")}
        renderItem={(member) => (
          <MemberRow
            member={member}
            viewer={viewer}
            presence={getPresence(member.userId)}
            isHighlighted={member.userId === highlightedId}
            isMenuOpen={member === menuMember}
            onMenu={showMenu}
          />
        )}
      />
      <ContextMenu
        keepOrder
        open={menu !== null}
        x={menu?.x ?? 0}
        y={menu?.y ?? 0}
        label={t("Member actions")}
        items={menuMember ? memberMenuItems(menuMember, viewer, (action) => actions[action](menuMember)) : []}
        onClose={closeMenu}
        returnFocusRef={buttonRef}
        triggerRef={buttonRef}
      />
    </div>
  );
}

/** Scrolls to the member in the address and highlights their row. Then removes them from the address. */
export function useMemberHighlight(shownMembers: readonly TeamMember[]): void {
  const write = useAddressWriter();
  const wantedId = useSearchParams()[0].get("member");
  const [foundId, setFoundId] = useState<string | null>(null);
  const isFound = wantedId !== null && (foundId === wantedId || shownMembers.some(({ userId }) => userId === wantedId));
  if (foundId !== (isFound ? wantedId : null)) {
    setFoundId(isFound ? wantedId : null);
  }
  useEffect(() => {
    if (foundId === null) {
      return;
    }
    // Wait until the list has been measured.
    const frame = requestAnimationFrame(() => {
      const row = document.querySelector<HTMLElement>(".member-row.is-highlighted");
      row?.scrollIntoView?.({ block: "center" });
      row?.focus({ preventScroll: true });
    });
    const timer = setTimeout(() => write(({ params }) => withParams(params, { member: null })), HIGHLIGHT_MS);
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
    };
  }, [foundId, write]);
}

interface MemberRowProps {
  member: TeamMember;
  viewer: MembersViewer;
  presence: TeamMemberPresenceStatus;
  isHighlighted: boolean;
  isMenuOpen: boolean;
  /** Without a point, the menu is closed. */
  onMenu: (userId: string, button: HTMLElement | null, point: Point | null) => void;
}

const MemberRow = memo(function MemberRow({
  member,
  viewer,
  presence,
  isHighlighted,
  isMenuOpen,
  onMenu,
}: MemberRowProps) {
  const { t } = useTranslation();
  const { userId, user } = member;
  const name = resolveTeamMemberPrimaryLabel(member);
  const buttonRef = useRef<HTMLButtonElement>(null);
  const nameId = useId();
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: its button opens the same menu
    <div
      className={classNames("member-row", "table-row", isHighlighted && "is-highlighted")}
      data-member-id={userId}
      tabIndex={isHighlighted ? -1 : undefined}
      onContextMenu={(event) => {
        event.preventDefault();
        onMenu(userId, buttonRef.current, { x: event.clientX, y: event.clientY });
      }}
    >
      <div className="member-row__name">
        <MemberAvatar size="md" seed={userId} name={name} avatarUrl={user?.avatarUrl} presenceStatus={presence} />
        <div>
          <p>
            <b id={nameId} className="clip">
              {name}
            </b>
            {userId === viewer.userId && <Chip tone="info">{t("You")}</Chip>}
            {isProtectedAppointedOwner(member) && <Chip>{t("Appointed")}</Chip>}
          </p>
          <small className="clip">{memberHandle(user?.username, userId)}</small>
        </div>
      </div>
      <div data-label="Role">
        <MemberRoleChips labels={memberRoleLabels(member.role, member.customRoleIds, viewer.assignableRoles)} />
      </div>
      <div data-label="Joined">{formatDateShort(member.joinedAt)}</div>
      <div data-label="Status">{presence === "online" && <i className="ui-dot" role="img" title={t("Online")} />}</div>
      <IconButton
        icon={false}
        className="row-mark"
        label={t("Member actions")}
        aria-describedby={nameId}
        ref={buttonRef}
        aria-haspopup="menu"
        aria-expanded={isMenuOpen}
        onClick={({ currentTarget }) => {
          const { right, bottom } = currentTarget.getBoundingClientRect();
          onMenu(userId, currentTarget, isMenuOpen ? null : { x: right, y: bottom });
        }}
      />
    </div>
  );
});
