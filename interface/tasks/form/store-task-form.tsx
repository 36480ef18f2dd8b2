import { useLocation } from "react-router";
import { useAuth } from "../../auth/auth-context";
import { lazyModule, useLazyModule } from "../../base/lazy-module";
import { createBlankTaskFormValues } from "../model/form-values";
import { useTasks } from "../store/context";

const formCode = lazyModule(() => import("./task-form-dialog"));
const BLANK = createBlankTaskFormValues();

/**
 * The new-task dialog of the surrounding store. Its code comes with the first opening.
 * `managesCategories`: a categories manager is mounted, which the form may open.
 */
export function StoreTaskForm({ managesCategories = false }: { managesCategories?: boolean }) {
  const store = useTasks();
  const { formState, formError } = store;
  const currentUserId = useAuth().user?.id;
  const code = useLazyModule(formCode, formState !== null);
  const team = store.scopeMeta.scope.kind === "team" ? store.scopeMeta.scope : null;

  return (
    code && (
      <code.TaskFormDialog
        open={formState !== null}
        initialValues={formState?.values ?? BLANK}
        error={formError}
        isSaving={store.isSavingForm}
        categories={store.categories}
        assigneeOptions={store.assigneeOptions}
        allowRecurring={!team}
        allowTaskAssignment={store.showAssignee}
        showTeamVisibility={team !== null}
        teamId={team?.teamId}
        teamMembers={team?.members}
        teamChannels={store.teamChannels}
        currentUserId={currentUserId}
        lifeContext={store.lifeContext}
        onOpenCategoriesManager={managesCategories ? () => store.setCategoriesOpen(true) : undefined}
        takeUnsent={store.unsentForm ? store.takeUnsentForm : undefined}
        onClose={store.closeForm}
        onSubmit={(values, createAnother) => void store.submitForm(values, { createAnother })}
      />
    )
  );
}

export const isTasksPagePath = (pathname: string): boolean => `${pathname}/`.startsWith("/home/tasks/");

/** The window's own form, over whatever page is shown. */
export function GlobalTaskComposeHost() {
  const { pathname } = useLocation();
  return useTasks().composeInShell && <StoreTaskForm managesCategories={isTasksPagePath(pathname)} />;
}
