import { msg } from "@shared/i18n/msg";
import type { Task } from "@shared/productivity/tasks";
import { useState } from "react";
import { t, useTranslation } from "../../base/i18n";
import { ConfirmDialog } from "../../kit/dialog/confirm-dialog";
import { ModalShell } from "../../kit/dialog/modal-shell";
import { useConfirmedAction } from "../../kit/dialog/use-confirmed-action";
import { FormAlert } from "../../kit/fields/form-alert";
import { AsyncContent } from "../../kit/states/async-content";
import { useToast } from "../../kit/toasts/toast-provider";
import { useWrite } from "../../kit/use-write";
import type { TaskCategoryActions } from "../store/context";
import { DEFAULT_TASK_CATEGORY_COLOR } from "./color-picker";
import { AddCategoryRow, CategoryRow, CategoryRowsSkeleton } from "./rows";
import type { TaskCategoryOption } from "./use-task-categories";
import "./manager-panel.css";

interface CategoriesManagerPanelProps {
  open: boolean;
  categories: readonly TaskCategoryOption[];
  tasks: readonly Task[];
  isLoading: boolean;
  loadError: string | null;
  actions: TaskCategoryActions;
  onClose: () => void;
}

export function CategoriesManagerPanel(props: CategoriesManagerPanelProps) {
  const { open, categories, tasks, isLoading, loadError, actions, onClose } = props;
  const { t } = useTranslation();
  const { toast } = useToast();
  const { run, error, dismissError } = useWrite(open);
  const [newName, setNewName] = useState("");
  const countOf = (id: string | null) => (open && id ? tasks.filter(({ categoryId }) => categoryId === id).length : 0);

  const save = (write: () => Promise<unknown>, typed?: string) =>
    run(write, { failed: msg("Could not save category"), typed });
  const deletion = useConfirmedAction({
    run(id: string) {
      dismissError();
      return actions.delete(id);
    },
    onDone: () => toast.success(t("Category deleted")),
    failureMessage: "Could not delete category",
  });

  // The confirmation covers the banner, so both show the error.
  const message = loadError ?? error ?? deletion.dialog.error;
  return (
    <>
      <ModalShell
        open={open}
        title={t("Manage categories")}
        onClose={onClose}
        isDirty={newName.trim() !== ""}
        onExited={() => {
          setNewName("");
        }}
        banner={
          message && <FormAlert variant="error" message={message} onDismiss={loadError ? undefined : dismissError} />
        }
      >
        <AsyncContent loading={isLoading} label={t("Loading categories")} fallback={<CategoryRowsSkeleton />}>
          <ul className="category-list" aria-label={t("Categories")}>
            {categories.map((category) => (
              <CategoryRow
                key={category.id}
                category={category}
                taskCount={countOf(category.id)}
                onUpdate={(change) =>
                  save(() => actions.update(category.id, change), "name" in change ? change.name : undefined)
                }
                onDelete={() => deletion.ask(category.id)}
              />
            ))}
            <AddCategoryRow
              text={newName}
              setText={setNewName}
              onAdd={(name) => save(() => actions.create({ name, color: DEFAULT_TASK_CATEGORY_COLOR }), name)}
            />
          </ul>
        </AsyncContent>
      </ModalShell>
      <ConfirmDialog
        {...deletion.dialog}
        open={open && deletion.dialog.open}
        title={t("Delete category?")}
        message={categoryDeleteMessage(countOf(deletion.subject))}
        confirmLabel={t("Delete")}
        tone="danger"
      />
    </>
  );
}

export function categoryDeleteMessage(count: number): string {
  if (count === 0) {
    return t("This can't be undone.");
  }
  return count === 1
    ? t(
        "This can't be undone. 1 task uses this category, and a category in use can't be deleted. Move it to another category first.",
      )
    : t(
        "This can't be undone. {{count}} tasks use this category, and a category in use can't be deleted. Move them to another category first.",
        { count },
      );
}
