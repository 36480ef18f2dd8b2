import { PROJECT_VIEWS, type ProjectView } from "@shared/links/routes";
import { useCallback, useEffect } from "react";
import { useSearchParams } from "react-router";
import { useAddressWriter, withParams } from "../../base/address-writer";
import { resolveProjectView } from "../views";

const VIEWS_WITHOUT_UPDATES = PROJECT_VIEWS.filter((view) => view !== "updates");

/** The current view, stored in the address. Removes it from there if the project doesn't have it. */
export function useProjectDetailView(hasUpdates: boolean) {
  const raw = useSearchParams()[0].get("view");
  const view = resolveProjectView(raw, hasUpdates);
  const write = useAddressWriter();
  const setView = useCallback(
    (next: ProjectView, task?: string) =>
      write(({ params }) => withParams(params, { view: next === "overview" ? null : next, ...(task && { task }) })),
    [write],
  );
  useEffect(() => {
    if (raw !== null && raw !== view) {
      setView(view);
    }
  }, [raw, view, setView]);
  return { view, setView, views: hasUpdates ? PROJECT_VIEWS : VIEWS_WITHOUT_UPDATES };
}
