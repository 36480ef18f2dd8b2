import type { Project } from "@shared/productivity/projects";
import { resolveErrorMessage } from "../../base/error-messages";
import { useTranslation } from "../../base/i18n";
import { ConfirmDialog } from "../../kit/dialog/confirm-dialog";
import { useConfirmedAction } from "../../kit/dialog/use-confirmed-action";
import { useToast } from "../../kit/toasts/toast-provider";
import type { ProjectActionHost } from "../actions";
import { useProjects } from "../provider";
import { deleteProject, updateProject } from "../writes";

/** Unlike on a project's own page, there is no "Undo", and tasks are never deleted. */
export function useProjectListActions() {
  const { t } = useTranslation();
  const { toast } = useToast();
  const { scope } = useProjects();
  const deletion = useConfirmedAction<Project>({
    async run(project) {
      await deleteProject(scope, project);
      toast.success(t("Project deleted"));
    },
    failureMessage: "Could not delete project.",
    closesAtOnce: true,
  });

  const host: ProjectActionHost = {
    toast,
    askToDelete: deletion.ask,
    async setStatus(project, status) {
      try {
        await updateProject(scope, project, { status });
        if (![project.status, status].includes("archived")) {
          toast.success(status === "completed" ? t("Project marked complete") : t("Project reopened"));
        }
      } catch (failure) {
        toast.error(resolveErrorMessage(failure, "Could not update project."));
      }
    },
  };
  const deleteDialog = deletion.subject && (
    <ConfirmDialog
      {...deletion.dialog}
      tone="danger"
      title={t("Delete “{{title}}”?", { title: deletion.subject.title })}
      message={t("This can't be undone.")}
      confirmLabel={t("Delete project")}
    />
  );
  return { host, deleteDialog };
}
