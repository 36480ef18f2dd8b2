import { useSearchParams } from "react-router";
import PlaceholderPage from "../shell/routes/placeholder-page";
import { TeamDetailChromeLayout, TeamTabBody, TeamWorkLayout } from "./layout/frames";
import { parseTeamWorkSection } from "./tabs";
import { useTeamDetailTabs } from "./use-team-detail-tabs";

export default function TeamDetailPage() {
  const { activeTab } = useTeamDetailTabs();
  const panel = activeTab === "work" ? <TeamWorkLayout main={<TeamWorkSection />} /> : <PlaceholderPage />;
  return <TeamDetailChromeLayout body={<TeamTabBody tab={activeTab}>{panel}</TeamTabBody>} />;
}

function TeamWorkSection() {
  const [query] = useSearchParams();
  return parseTeamWorkSection(query.get("section")) === "tasks" ? <TeamTasksSection /> : <PlaceholderPage />;
}

/** The place of the team's tasks page. */
const TeamTasksSection = () => <PlaceholderPage />;
