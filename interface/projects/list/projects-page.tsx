import { usePersonalScope } from "../../core/teams/productivity-scope";
import { ProjectsProvider } from "../provider";
import { ProjectsListScreen } from "./list-screen";
import { useProjectListTab } from "./use-list-tab";

export const ProjectsPage = () => (
  <ProjectsProvider scope={usePersonalScope()} listStatus={useProjectListTab().tab}>
    <ProjectsListScreen />
  </ProjectsProvider>
);
