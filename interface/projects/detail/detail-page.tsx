import { useParams } from "react-router";
import { usePersonalScope } from "../../core/teams/productivity-scope";
import { ProjectDetailScreen } from "./detail-screen";

export function ProjectDetailPage() {
  const { projectId } = useParams();
  const scope = usePersonalScope();
  return projectId && <ProjectDetailScreen key={projectId} scope={scope} projectId={projectId} />;
}
