import { projectToTemplatePayload } from "@shared/productivity/save-as-template";
import { useState } from "react";
import { useTranslation } from "../../base/i18n";
import { noteRateLimitedFromError } from "../../base/rate-limit";
import { SaveTemplateDialog } from "../../core/personal/templates/save-template-dialog";
import { useToast } from "../../kit/toasts/toast-provider";
import { fetchPersonalTasks, fetchTeamTasks } from "../../tasks/store/list-caches";
import { useProjectScreen } from "./context";

export function useSaveProjectTemplate() {
  const { t } = useTranslation();
  const { toast } = useToast();
  const { project, tellFailure } = useProjectScreen();
  const { id, teamId, lifeContext } = project;
  const [payload, setPayload] = useState<ReturnType<typeof projectToTemplatePayload> | null>(null);
  const [open, setOpen] = useState(false);

  async function saveTemplate() {
    try {
      const tasks = await (teamId
        ? fetchTeamTasks(teamId, lifeContext)
        : fetchPersonalTasks(lifeContext, { projectId: id }));
      setPayload(
        projectToTemplatePayload(
          project,
          tasks.filter(({ projectId }) => projectId === id),
        ),
      );
      setOpen(true);
    } catch (failure) {
      noteRateLimitedFromError(failure);
      tellFailure(failure);
    }
  }

  const templateDialog = payload && (
    <SaveTemplateDialog
      open={open}
      kind="project"
      defaultTitle={project.title}
      defaultDescription={project.description}
      lifeContext={lifeContext}
      payload={payload}
      sourceEntityId={id}
      teamId={teamId}
      onClose={() => setOpen(false)}
      onSaved={() => toast.success(t("Saved as template"))}
    />
  );
  return { saveTemplate, templateDialog };
}
