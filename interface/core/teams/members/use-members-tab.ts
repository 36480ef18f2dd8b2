import { teamDetailHref } from "@shared/links/routes";
import { useNavigate } from "react-router";
import { useTeamPage } from "../page-context";
import { visibleTeamDetailTabs } from "../tabs";

/** Opens the team's members tab, at one member if specified. Null for guests, who don't have that tab. */
export function useMembersTab(): ((userId?: string) => void) | null {
  const { team, callerRole } = useTeamPage();
  const navigate = useNavigate();
  return visibleTeamDetailTabs(callerRole).includes("members")
    ? (userId) => void navigate(teamDetailHref(team.id, { tab: "members", ...(userId && { member: userId }) }))
    : null;
}
