import { useCallback, useEffect } from "react";
import { useSearchParams } from "react-router";
import { useAddressWriter, withParams } from "../../base/address-writer";
import { parseTeamDetailTab, type TeamDetailTab } from "./tabs";

/** They open in the settings pane, not in the page. */
const MANAGE_TABS: readonly (string | null)[] = ["roles", "channels"];

const WITHOUT_WORK_PARAMS = { task: null, section: null, view: null, cal: null, date: null };

/** Null where the address is as it should be. */
function canonical(params: URLSearchParams): URLSearchParams | null {
  const tab = params.get("tab");
  const section = params.get("section");
  if (tab === "tasks" || (tab === "work" && !section)) {
    return withParams(params, { tab: "work", section: section || "tasks" });
  }
  return MANAGE_TABS.includes(tab) && !params.get("settings") ? withParams(params, { settings: tab, tab: null }) : null;
}

/** The tab of a team's page, which lives in the address. */
export function useTeamDetailTabs() {
  const [query] = useSearchParams();
  const write = useAddressWriter();

  useEffect(() => {
    if (canonical(query)) {
      write(({ params }) => canonical(params));
    }
  }, [query, write]);

  const setActiveTab = useCallback(
    (tab: TeamDetailTab) =>
      write(({ params }) => withParams(params, { tab, ...(tab !== "work" && WITHOUT_WORK_PARAMS) })),
    [write],
  );
  return { activeTab: parseTeamDetailTab(query.get("tab")), setActiveTab };
}
