import { useEffect } from "react";
import { lazyModule, useLazyModule } from "../../base/lazy-module";
import { useTasks } from "../store/context";
import { useUnfilteredTasks } from "../store/use-unfiltered-tasks";
import type { CategoriesManagerPanel } from "./manager-panel";

const managerCode = lazyModule(() => import("./manager-panel"));

/** The nearest store's manager of categories. Its code comes with the first opening. */
export function CategoriesManagerHost() {
  const code = useLazyModule(managerCode, useTasks().categoriesOpen);
  return code && <StoreCategoriesManager Panel={code.CategoriesManagerPanel} />;
}

function StoreCategoriesManager({ Panel }: { Panel: typeof CategoriesManagerPanel }) {
  const store = useTasks();
  const { setCategoriesOpen } = store;
  // The store outlives the page, and the dialog would be back at the next visit.
  useEffect(() => () => setCategoriesOpen(false), [setCategoriesOpen]);
  return (
    <Panel
      open={store.categoriesOpen}
      categories={store.categories}
      tasks={useUnfilteredTasks().tasks}
      isLoading={store.categoriesLoading}
      loadError={store.categoriesError}
      actions={store.categoryActions}
      onClose={() => setCategoriesOpen(false)}
    />
  );
}
