import type { TeamMember } from "@shared/teams/members";
import { useMemo, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { resolveTeamMemberPrimaryLabel } from "../../core/teams/members/display";
import { formatMemberRoleSummary, memberRoleLabels } from "../../core/teams/members/role-labels";
import { Avatar } from "../../kit/avatar";
import { classNames } from "../../kit/class-names";
import { ListSearchField } from "../../kit/fields/list-search-field";
import { useSpokenHits } from "../../kit/fields/use-spoken-hits";
import { RdIcon } from "../../kit/rd-icon";
import { WindowedList } from "../../kit/rows/windowed-list";
import { CompactEmptyRow } from "../../kit/states/empty-state";
import { filterMembersBySearchAndRole } from "./member-filter";

interface TeamOwnershipMemberPickerProps {
  members: readonly TeamMember[];
  selectedUserId: string | undefined;
  disabled: boolean;
  onChange: (userId: string) => void;
}

const userIdOf = ({ userId }: TeamMember) => userId;

export function TeamOwnershipMemberPicker({
  members,
  selectedUserId,
  disabled,
  onChange,
}: TeamOwnershipMemberPickerProps) {
  const { t } = useTranslation();
  const [search, setSearch] = useState("");
  const shown = useMemo(() => filterMembersBySearchAndRole(members, search), [members, search]);
  useSpokenHits(search, shown.length);
  if (members.length === 0) {
    return (
      <CompactEmptyRow
        title={t("Invite another member first")}
        hint={t("You need at least one other member before you can transfer ownership.")}
      />
    );
  }
  function renderOption(member: TeamMember) {
    const name = resolveTeamMemberPrimaryLabel(member);
    const isSelected = member.userId === selectedUserId;
    return (
      <button
        type="button"
        className={classNames("rd-row", isSelected && "rd-row--selected")}
        aria-pressed={isSelected}
        disabled={disabled}
        onClick={() => onChange(member.userId)}
      >
        <Avatar id={member.userId} name={name} />
        <span className="clip">{name}</span>
        <span className="rd-row__meta">
          {formatMemberRoleSummary(memberRoleLabels(member.role, member.customRoleIds))}
        </span>
        {isSelected && <RdIcon name="check" size="sm" />}
      </button>
    );
  }
  return (
    <>
      <ListSearchField
        value={search}
        onChange={setSearch}
        placeholder={t("Search members")}
        aria-label={t("Search members")}
        disabled={disabled}
      />
      {shown.length === 0 ? (
        <CompactEmptyRow title={t("No members match your search.")} hint={t("Try a different search.")} />
      ) : (
        <div className="ownership__candidates">
          <WindowedList items={shown} getId={userIdOf} renderItem={renderOption} label={t("Select new owner")} />
        </div>
      )}
    </>
  );
}
