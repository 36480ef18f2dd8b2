import type { Project } from "@shared/productivity/projects";
import type { CreateFigmaLinkRequest, FigmaLink } from "@shared/productivity/task-links";
import { useTranslation } from "../../base/i18n";
import { projectRequests } from "../../core/projects/requests";
import { toFailure } from "../../data/failure-result";
import { makeOnce } from "../../data/lost-answers";
import { hasFigmaLink } from "../../integrations/figma/links";
import { useToast } from "../../kit/toasts/toast-provider";
import { FigmaLinksSection } from "../../tasks/links/figma/section";
import { useProjectScreen } from "../detail/context";
import { writeProject } from "../writes";

export function ProjectFigmaLinks() {
  const { t } = useTranslation();
  const { toast } = useToast();
  const { project, caps } = useProjectScreen();
  const requests = projectRequests(project);

  async function add(body: CreateFigmaLinkRequest) {
    try {
      await writeProject(project, () =>
        makeOnce({
          key: JSON.stringify([project.id, body]),
          known: [],
          send: () => requests.addFigmaLink(project.id, body),
          async findMade() {
            const stored = await requests.get(project.id);
            return hasFigmaLink(stored.figmaLinks, body) ? stored : undefined;
          },
        }),
      );
      toast.success(t("Figma link added"));
      return { ok: true as const };
    } catch (failure) {
      return toFailure(failure, "Could not add this Figma link");
    }
  }

  async function remove(link: FigmaLink) {
    const without = (held: Project) => ({ ...held, figmaLinks: held.figmaLinks.filter(({ id }) => id !== link.id) });
    const send = async () => (await requests.removeFigmaLink(project.id, link.id)) ?? without(project);
    await writeProject(project, send, without);
    toast.success(t("Figma link removed"));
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
