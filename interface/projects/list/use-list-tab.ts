import type { ProjectStatus } from "@shared/productivity/projects";
import { useSearchParams } from "react-router";
import { useAddressWriter, withParams } from "../../base/address-writer";
import { parseProjectListTab } from "../model";

export function useProjectListTab() {
  const [query] = useSearchParams();
  const write = useAddressWriter();
  return {
    tab: parseProjectListTab(query.get("status")),
    setTab: (tab: ProjectStatus) =>
      write(({ params }) => withParams(params, { status: tab === "active" ? null : tab })),
  };
}
