import { teamDetailHref } from "@shared/links/routes";
import type { Team } from "@shared/teams/teams";
import { memo } from "react";
import { useNavigate } from "react-router";
import { formatPrivacyLabel, formatTeamRoleLabel, visibilityIcon } from "../../core/teams/labels";
import { formatMemberCount } from "../../core/teams/members/display";
import { TeamAvatar } from "../../kit/avatar";
import { RelativeTime } from "../../kit/dates/relative-time";
import { LibraryGridRow, LibraryRowPrimaryCell } from "../../kit/library/library-row";
import { RdIcon } from "../../kit/rd-icon";
import { RdColumnHead } from "../../kit/rows/rd-row";
import { WindowedList } from "../../kit/rows/windowed-list";
import { useTeamsDirectoryRowMenu } from "./row-menu";
import { TEAMS_DIRECTORY_COLUMNS, TEAMS_DIRECTORY_LABELS } from "./skeleton";

const idOf = ({ id }: Team) => id;

export const TeamsDirectory = ({ teams }: { teams: readonly Team[] }) => (
  <div className="teams-directory">
    <RdColumnHead columns={TEAMS_DIRECTORY_COLUMNS} labels={TEAMS_DIRECTORY_LABELS} />
    <WindowedList items={teams} getId={idOf} renderItem={(team) => <TeamsDirectoryRow team={team} />} />
  </div>
);

const TeamsDirectoryRow = memo(({ team }: { team: Team }) => {
  const navigate = useNavigate();
  const menu = useTeamsDirectoryRowMenu(team);
  const { id, memberCount = 0, callerRole, privacy, updatedAt } = team;
  return (
    <LibraryGridRow
      columns={TEAMS_DIRECTORY_COLUMNS}
      onOpen={() => void navigate(teamDetailHref(id))}
      onContextMenu={menu.open}
    >
      <TeamCell team={team} />
      <span className="teams-hub__fact num" title={formatMemberCount(memberCount)}>
        {memberCount}
      </span>
      <span className="teams-hub__fact">{callerRole && formatTeamRoleLabel(callerRole)}</span>
      <span className="teams-hub__fact">
        <RdIcon name={visibilityIcon(privacy)} size="sm" />
        {formatPrivacyLabel(privacy)}
      </span>
      <span className="teams-hub__fact">
        <RelativeTime iso={updatedAt} />
      </span>
      {menu.node}
    </LibraryGridRow>
  );
});

export const TeamCell = ({ team }: { team: Pick<Team, "id" | "name" | "description" | "avatarUrl"> }) => (
  <LibraryRowPrimaryCell
    mark={<TeamAvatar id={team.id} name={team.name} avatarUrl={team.avatarUrl} size="md" />}
    title={team.name}
    sub={team.description}
  />
);
