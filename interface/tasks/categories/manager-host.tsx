import { lazyModule, useLazyModule } from "../../app/lazy-module";
import { useTasks } from "../store/context";

const managerCode = lazyModule(() => import("./manager-panel"));

/** The nearest store's manager of categories. Its code comes with the first opening. */
export function CategoriesManagerHost() {
  const store = useTasks();
  const code = useLazyModule(managerCode, store.categoriesOpen);
  return (
    code && (
      <code.CategoriesManagerPanel
        open={store.categoriesOpen}
        categories={store.categories}
        tasks={store.tasks}
        isLoading={store.categoriesLoading}
        loadError={store.categoriesError}
        actions={store.categoryActions}
        onClose={() => store.setCategoriesOpen(false)}
      />
    )
  );
}
