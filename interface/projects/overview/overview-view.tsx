import { useMemo } from "react";
import { useTranslation } from "../../base/i18n";
import { parseDayKey } from "../../kit/dates/days";
import { useTodayKey } from "../../kit/dates/use-today-key";
import { useTasks } from "../../tasks/store/context";
import { useProjectScreen } from "../detail/context";
import { deriveProject } from "../model";
import { ProjectFigmaLinks } from "./figma-links";
import { LatestUpdate } from "./latest-update";
import { ProjectPropertiesPanel } from "./properties";
import { ProjectTaskSummary } from "./task-summary";
import { ProjectTexts } from "./texts";
import "./overview.css";

export function ProjectOverviewView() {
  const { language } = useTranslation();
  const { caps } = useProjectScreen();
  const { tasks } = useTasks();
  const today = useTodayKey();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the labels change with the language
  const derived = useMemo(() => deriveProject(tasks, parseDayKey(today)), [tasks, today, language]);
  return (
    <div className="project">
      <div className="project__main">
        <div>
          <ProjectTexts />
          <ProjectFigmaLinks />
          <ProjectTaskSummary derived={derived} />
          {caps.hasUpdates && <LatestUpdate />}
        </div>
      </div>
      <ProjectPropertiesPanel derived={derived} />
    </div>
  );
}
