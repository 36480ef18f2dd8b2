import { DEFAULT_PLANNING_PREFS } from "@shared/productivity/planning-prefs";
import { useState } from "react";
import { useSearchParams } from "react-router";
import { HomeWidgetsSkeleton } from "./board/skeletons";
import { PHASE_PARAM, resolveTodayLoopPhase } from "./day/phase";
import { readHiddenTodaySections } from "./list/sections";
import { TodayPageSkeleton } from "./list/skeletons";
import { useHomeViewMode } from "./view-mode";

export const DashboardHomeSkeleton = () =>
  useHomeViewMode().view === "widgets" ? <HomeWidgetsSkeleton /> : <TodayListRouteSkeleton />;

/** Uses the default hour for the evening, because the user's own setting isn't loaded yet. */
function TodayListRouteSkeleton() {
  const [params] = useSearchParams();
  const [hidden] = useState(readHiddenTodaySections);
  const { morningCutoffHour } = DEFAULT_PLANNING_PREFS;
  const phase = resolveTodayLoopPhase(params.get(PHASE_PARAM), new Date().getHours(), morningCutoffHour);
  return <TodayPageSkeleton phase={phase} hidden={hidden} />;
}
