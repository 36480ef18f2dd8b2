import { useEffect } from "react";
import { lazyModule, useLazyModule } from "../../base/lazy-module";
import { useTasks } from "../store/context";
import { useUnfilteredTasks } from "../store/use-unfiltered-tasks";
import type { CategoriesManagerPanel } from "./manager-panel";

const managerCode = lazyModule(() => import("./manager-panel"));

/** Renders the nearest store's dialog for managing categories. Its code is loaded on first use. */
export function CategoriesManagerHost() {
  const code = useLazyModule(managerCode, useTasks().categoriesOpen);
  return code && <StoreCategoriesManager Panel={code.CategoriesManagerPanel} />;
}

function StoreCategoriesManager({ Panel }: { Panel: typeof CategoriesManagerPanel }) {
  const store = useTasks();
  const { setCategoriesOpen } = store;
  // Close the dialog with the page. The store lasts longer, so it would open again at the next visit.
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
