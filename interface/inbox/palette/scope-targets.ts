import { teamDetailHref, teamHref } from "@shared/links/routes";
import { COMPANY_NAV_PAGES, scopedNavTitle } from "../../app/routes/titles";
import { t } from "../../base/i18n";
import { companyHomePath } from "../../core/company/links";
import { TEAM_SIDEBAR_WORK, teamWorkHref } from "../../core/teams/links";
import type { NavTarget } from "../shortcuts/nav-targets";

export const getCompanyNavTargets = (rootTeamId: string, companyName: string): NavTarget[] =>
  COMPANY_NAV_PAGES.map(({ id, title, segment, keywords }) => ({
    id: `company-${id}:${rootTeamId}`,
    title: scopedNavTitle(companyName, t(title)),
    path: companyHomePath(rootTeamId) + segment,
    keywords: [...keywords, companyName],
  }));

export const getTeamScopeNavTargets = (teamId: string, teamName: string): NavTarget[] =>
  [
    { id: "overview", title: "Overview", path: teamHref(teamId) },
    { id: "members", title: "Members", path: teamDetailHref(teamId, { tab: "members" }) },
    ...TEAM_SIDEBAR_WORK.map(({ id, label }) => ({ id, title: t(label), path: teamWorkHref(teamId, id) })),
    { id: "settings", title: "Team settings", path: teamDetailHref(teamId, { settings: "menu" }) },
  ].map(({ id, title, path }) => ({
    id: `team-${id}:${teamId}`,
    title: scopedNavTitle(teamName, title),
    path,
    keywords: ["team", teamName],
  }));
