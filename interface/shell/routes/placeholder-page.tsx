import { msg } from "@shared/i18n/msg";
import { teamDetailHref } from "@shared/links/routes";
import { useLocation } from "react-router";
import { useWorkspaceScope } from "../../app/routes/use-workspace-scope";
import { useTranslation } from "../../base/i18n";
import { resolveSettingsPanel } from "../../core/settings/nav";
import { TEAM_SIDEBAR_WORK, teamWorkHref } from "../../core/teams/links";
import { parseTeamDetailTab, parseTeamWorkSection } from "../../core/teams/tabs";
import { ButtonLink, IllustratedEmpty, PageShell, type RdIconName } from "../../kit";
import { isSettingsRoute } from "../layout/route-rules";
import { PERSONAL_NAV_GROUPS } from "../navigation/personal-nav";
import { useRouteTitle } from "./use-route-title";

const TEAM_PARTS = {
  overview: { label: msg("Overview"), icon: "home" },
  messages: { label: msg("Channels"), icon: "hash" },
  voice: { label: msg("Voice"), icon: "volume" },
  members: { label: msg("Members"), icon: "users" },
  roles: { label: msg("Roles"), icon: "shield" },
  channels: { label: msg("Channels"), icon: "hash" },
  settings: { label: msg("Team settings"), icon: "settings" },
} as const;

/** The route's title names only the team. */
function teamPartAt(query: URLSearchParams): { label: string; icon: RdIconName } | undefined {
  const tab = parseTeamDetailTab(query.get("tab"));
  if (tab !== "work") {
    return TEAM_PARTS[query.has("settings") ? "settings" : tab];
  }
  const section = parseTeamWorkSection(query.get("section"));
  return TEAM_SIDEBAR_WORK.find(({ sections }) => sections.includes(section));
}

const iconAt = (pathname: string): RdIconName =>
  PERSONAL_NAV_GROUPS.flatMap(({ items }) => items).find(({ to }) => to === pathname)?.icon ?? "clock";

/** Stands for every page that isn't built yet, and goes with the last of them. */
export default function PlaceholderPage() {
  const { t } = useTranslation();
  const { pathname, search } = useLocation();
  const { teamId } = useWorkspaceScope();
  const routeTitle = useRouteTitle();
  const query = new URLSearchParams(search);
  const teamPart = teamId && pathname === teamDetailHref(teamId) ? teamPartAt(query) : null;
  const part = isSettingsRoute(pathname) ? resolveSettingsPanel(query.get("panel")) : teamPart;
  return (
    <PageShell tier="workspace" fullBleed>
      <IllustratedEmpty
        icon={part?.icon ?? iconAt(pathname)}
        title={part ? t(part.label) : routeTitle}
        hint={t("This page isn't in this version of Tarnivex yet.")}
        action={
          <ButtonLink variant="primary" to={teamId ? teamWorkHref(teamId, "tasks") : "/home/tasks"}>
            {teamId ? t("Go to the team's tasks") : t("Go to Tasks")}
          </ButtonLink>
        }
      />
    </PageShell>
  );
}
