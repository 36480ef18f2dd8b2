import { normalizeAuthIpcError } from "@shared/errors/auth-error";
import type { Project } from "@shared/productivity/projects";
import type { CreateFigmaLinkRequest, FigmaLink } from "@shared/productivity/task-links";
import { useTranslation } from "../../base/i18n";
import { projectRequests } from "../../core/projects/requests";
import { toFailure } from "../../data/failure-result";
import { useToast } from "../../kit/toasts/toast-provider";
import { FigmaLinksSection } from "../../tasks/links/figma/section";
import { useProjectScreen } from "../detail/context";
import { commitProjectChange, writeProject } from "../writes";

export function ProjectFigmaLinks() {
  const { t } = useTranslation();
  const { toast } = useToast();
  const { project, caps, tellFailure } = useProjectScreen();
  const requests = projectRequests(project);

  async function add(body: CreateFigmaLinkRequest) {
    try {
      await writeProject(project, () => requests.addFigmaLink(project.id, body));
      toast.success(t("Figma link added"));
      return { ok: true as const };
    } catch (failure) {
      return toFailure(failure, "Could not add this Figma link");
    }
  }

  async function remove(link: FigmaLink) {
    const without = (held: Project) => ({ ...held, figmaLinks: held.figmaLinks.filter(({ id }) => id !== link.id) });
    try {
      await writeProject(project, () => requests.removeFigmaLink(project.id, link.id), without);
      toast.success(t("Figma link removed"));
    } catch (failure) {
      if (normalizeAuthIpcError(failure).code !== "FIGMA_LINK_NOT_FOUND") {
        throw failure;
      }
      commitProjectChange(project, without);
      tellFailure(failure);
    }
  }

  return (
    <div className="project__links">
      <FigmaLinksSection
        parent="project"
        links={project.figmaLinks}
        teamId={project.teamId}
        canEdit={!caps.readOnly}
        onAdd={add}
        onRemove={remove}
      />
    </div>
  );
}
