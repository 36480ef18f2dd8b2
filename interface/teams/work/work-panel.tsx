import { useState } from "react";
import { useSearchParams } from "react-router";
import { TeamWorkLayout } from "../../core/teams/layout/frames";
import { parseTeamWorkSection } from "../../core/teams/tabs";
import { useIsShown } from "../../kit";
import { TeamWorkSectionSkeleton } from "../layout/page-skeleton";
import { Panel, PLACEHOLDER_PANEL } from "../page/lazy-panel";
import { WORK_SECTIONS } from "./sections";
import { TeamWorkTasksSection } from "./tasks-section";

export function TeamWorkPanel() {
  const section = useTeamWorkSection();
  const panel = WORK_SECTIONS[section] ?? PLACEHOLDER_PANEL;
  const lazySection = <Panel key={section} panel={panel} fallback={<TeamWorkSectionSkeleton section={section} />} />;
  return <TeamWorkLayout main={section === "tasks" ? <TeamWorkTasksSection /> : lazySection} />;
}

/** While the tab is hidden, `section` belongs to another tab: the one that was on show stays. */
function useTeamWorkSection() {
  const [query] = useSearchParams();
  const asked = parseTeamWorkSection(query.get("section"));
  const [section, setSection] = useState(asked);
  const isShown = useIsShown();
  if (isShown && asked !== section) {
    setSection(asked);
  }
  return section;
}
