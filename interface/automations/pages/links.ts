import { companyAutomationsHref } from "@shared/links/routes";
import { useEffect, useRef } from "react";
import { type NavigateOptions, useNavigate } from "react-router";
import { companySectionTrail } from "../../company/labels";
import "./pages.css";

type AutomationView = "rule" | "runs";

const HISTORY_VIEW_PARAM = "history";

export const automationDetailHref = (rootTeamId: string, ruleId: string, view: AutomationView = "rule"): string =>
  `${companyAutomationsHref(rootTeamId)}/${encodeURIComponent(ruleId)}${view === "runs" ? `?view=${HISTORY_VIEW_PARAM}` : ""}`;

export const automationViewFromParam = (value: string | null): AutomationView =>
  value === HISTORY_VIEW_PARAM ? "runs" : "rule";

export const automationHeader = (rootTeamId: string, current: string) => ({
  ...companySectionTrail(rootTeamId, "automations"),
  current,
  className: "automation-title",
});

/** For navigating after a request. Does nothing if the user has left the page in the meantime. */
export function useNavigateWhileShown() {
  const navigate = useNavigate();
  const isShown = useRef(false);
  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);
  return (to: string, options?: NavigateOptions) => {
    if (isShown.current) {
      void navigate(to, options);
    }
  };
}
