import type { RecurringTask } from "@shared/productivity/recurring-tasks";
import { useTranslation } from "../../base/i18n";
import type { ProductivityScope } from "../../core/teams/productivity-scope";
import {
  libraryWindowBarCountMeta,
  PersonalPageShell,
  showPageHeaderCreateAction,
} from "../../kit/library/personal-page-shell";
import { PageHeader } from "../../kit/page/page-header";
import { useItemDialog } from "../library/item-dialog";
import { LibraryCreateButton } from "../library/page-body";
import { RecurringTasksPageBody } from "./body";
import { RecurringTasksProvider, useRecurringTasks } from "./provider";

export const RecurringTasksPage = () => (
  <RecurringTasksProvider>
    <OwnRecurringTasks />
  </RecurringTasksProvider>
);

/** A team's recurring tasks, shown on its work tab. */
export const EmbeddedRecurringTasks = ({ scope }: { scope: ProductivityScope }) => (
  <RecurringTasksProvider scope={scope}>
    <PersonalPageShell embedded>
      <RecurringTasksPageBody embedded dialog={useItemDialog<RecurringTask>(scope)} />
    </PersonalPageShell>
  </RecurringTasksProvider>
);

function OwnRecurringTasks() {
  const { t } = useTranslation();
  const dialog = useItemDialog<RecurringTask>();
  const { recurringTasks, isLoading } = useRecurringTasks();
  const header = (
    <PageHeader
      title={t("Recurring")}
      meta={libraryWindowBarCountMeta(recurringTasks.length)}
      actions={
        showPageHeaderCreateAction(false, isLoading, recurringTasks.length) && (
          <LibraryCreateButton label={t("New recurring task")} onClick={dialog.openCreate} />
        )
      }
    />
  );
  return (
    <PersonalPageShell pageModifier="recurring-tasks-page" header={header}>
      <RecurringTasksPageBody dialog={dialog} />
    </PersonalPageShell>
  );
}
