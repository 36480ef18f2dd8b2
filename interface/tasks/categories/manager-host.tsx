import { lazy, Suspense, useState } from "react";
import { useTasks } from "../store/context";

const CategoriesManagerPanel = lazy(async () => ({
  default: (await import("./manager-panel")).CategoriesManagerPanel,
}));

/** The nearest store's manager of categories. Its code is loaded when it is first opened. */
export function CategoriesManagerHost() {
  const { categoriesOpen, setCategoriesOpen, categories, categoriesLoading, categoriesError, categoryActions, tasks } =
    useTasks();
  const [wasOpened, setWasOpened] = useState(false);
  if (categoriesOpen && !wasOpened) {
    setWasOpened(true);
  }
  return (
    wasOpened && (
      <Suspense>
        <CategoriesManagerPanel
          open={categoriesOpen}
          categories={categories}
          tasks={tasks}
          isLoading={categoriesLoading}
          loadError={categoriesError}
          actions={categoryActions}
          onClose={() => setCategoriesOpen(false)}
        />
      </Suspense>
    )
  );
}
