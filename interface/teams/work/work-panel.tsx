import { useState } from "react";
import { useSearchParams } from "react-router";
import { lazyModule, useLazyModule } from "../../base/lazy-module";
import { TeamWorkLayout } from "../../core/teams/layout/frames";
import { parseTeamWorkSection } from "../../core/teams/tabs";
import { useIsShown } from "../../kit";
import PlaceholderPage from "../../shell/routes/placeholder-page";
import { TeamWorkTasksSection } from "./tasks-section";

const projectsSection = lazyModule(async () => (await import("./projects-section")).TeamWorkProjectsSection);

export function TeamWorkPanel() {
  const section = useTeamWorkSection();
  const Projects = useLazyModule(projectsSection, section === "projects");
  if (section === "projects") {
    return <TeamWorkLayout main={Projects && <Projects />} />;
  }
  return <TeamWorkLayout main={section === "tasks" ? <TeamWorkTasksSection /> : <PlaceholderPage />} />;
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
