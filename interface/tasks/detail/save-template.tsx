import { taskToTemplatePayload } from "@shared/productivity/save-as-template";
import type { Task } from "@shared/productivity/tasks";
import { useState } from "react";
import { useTranslation } from "../../base/i18n";
import { SaveTemplateDialog } from "../../core/personal/templates/save-template-dialog";
import { useToast } from "../../kit/toasts/toast-provider";
import { resolveTaskId } from "../store/task-ids";

/** Uses the task that was open when the dialog was opened, even if another one is opened later. */
export function useSaveTaskTemplate() {
  const { t } = useTranslation();
  const { toast } = useToast();
  const [task, setTask] = useState<Task | null>(null);
  const [saveTemplateOpen, setSaveTemplateOpen] = useState(false);
  return {
    askToSaveTemplate(source: Task) {
      setTask(source);
      setSaveTemplateOpen(true);
    },
    templateDialog: task && (
      <SaveTemplateDialog
        open={saveTemplateOpen}
        kind="task"
        defaultTitle={task.title}
        defaultDescription={task.description}
        lifeContext={task.lifeContext}
        payload={taskToTemplatePayload(task)}
        sourceEntityId={resolveTaskId(task.id)}
        teamId={task.teamId}
        onClose={() => setSaveTemplateOpen(false)}
        onSaved={() => toast.success(t("Template saved"))}
      />
    ),
  };
}
