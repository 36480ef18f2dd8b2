import { useCallback, useEffect } from "react";
import { useSearchParams } from "react-router";
import { useAddressWriter, withParams } from "../../base/address-writer";
import { parseTeamDetailTab, type TeamDetailTab } from "./tabs";

/** These open in the settings pane. */
const MANAGE_TABS: readonly (string | null)[] = ["roles", "channels"];

const WITHOUT_WORK_PARAMS = { task: null, section: null, view: null, cal: null, date: null };

/** The corrected query, or null if it is already correct. */
function canonical(params: URLSearchParams): URLSearchParams | null {
  const tab = params.get("tab");
  const section = params.get("section");
  if (tab === "tasks" || (tab === "work" && !section)) {
    return withParams(params, { tab: "work", section: section || "tasks" });
  }
  return MANAGE_TABS.includes(tab) && !params.get("settings") ? withParams(params, { settings: tab, tab: null }) : null;
}

/** The current tab of a team's page, which is stored in the address. */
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
