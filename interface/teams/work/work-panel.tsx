/*
 * Draws the work section named in the address inside the team's work layout. The section picks
 * both the lazy panel and the skeleton shown while it loads.
 */
import { useState } from "react";
import { useSearchParams } from "react-router";
import { ErrorBoundary } from "../../app/error-boundary";
import { Panel } from "../../base/lazy-panel";
import { TeamWorkLayout } from "../../core/teams/layout/frames";
import { parseTeamWorkSection } from "../../core/teams/tabs";
import { useIsShown } from "../../kit/page/kept";
import { TeamWorkSectionSkeleton, teamTasksSkeletonView } from "../layout/page-skeleton";
import { WORK_SECTIONS } from "./sections";

export function TeamWorkPanel() {
  const section = useTeamWorkSection();
  const tasksView = teamTasksSkeletonView(useSearchParams()[0].get("view"));
  const skeleton = <TeamWorkSectionSkeleton section={section} tasksView={tasksView} />;
  // Keyed by section, the error boundary starts afresh when the user moves on from one that
  // failed.
  return (
    <TeamWorkLayout
      main={
        <ErrorBoundary key={section}>
          <Panel panel={WORK_SECTIONS[section]} fallback={skeleton} />
        </ErrorBoundary>
      }
    />
  );
}

/** While the tab is hidden, `section` in the address belongs to another tab. Keep the last one. */
function useTeamWorkSection() {
  const [query] = useSearchParams();
  const asked = parseTeamWorkSection(query.get("section"));
  const [section, setSection] = useState(asked);
  const isShown = useIsShown();
  // Setting state while rendering makes React render again at once, and the comparison stops that
  // from repeating.
  if (isShown && asked !== section) {
    setSection(asked);
  }
  return section;
}
