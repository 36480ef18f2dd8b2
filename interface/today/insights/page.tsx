import { useState } from "react";
import { useSearchParams } from "react-router";
import { parseWorkspaceDataScope } from "../../app/routes/scope";
import { useAddressWriter, withParams } from "../../base/address-writer";
import { useIsShown } from "../../kit/page/kept";
import { PageShell } from "../../kit/page/page-shell";
import { useKeptScroll } from "../../kit/page/use-kept-scroll";
import { TodayLoopProviders } from "../home/day/providers";
import { InsightsPageHeader, type TeamsInsightsRange } from "./header";
import type { InsightsPeriod } from "./periods";
import { TeamsInsightsBody } from "./teams/body";
import { InsightsYouContent } from "./you-view";
import "./insights.css";

export function InsightsPage() {
  const [params] = useSearchParams();
  const write = useAddressWriter();
  const scope = parseWorkspaceDataScope(params.get("scope"));
  const [period, setPeriod] = useState<InsightsPeriod>("week");
  const [teamsRange, setTeamsRange] = useState<TeamsInsightsRange>("4w");
  const scrollRef = useKeptScroll();
  return (
    useIsShown() && (
      <PageShell
        tier="workspace"
        containerClassName="insights-tier"
        bodyClassName="insights"
        scrollRef={scrollRef}
        header={
          <InsightsPageHeader
            scope={scope}
            onScopeChange={(next) =>
              write((address) => withParams(address.params, { scope: next === "teams" ? next : null }))
            }
            period={period}
            onPeriodChange={setPeriod}
            teamsRange={teamsRange}
            onTeamsRangeChange={setTeamsRange}
          />
        }
      >
        {scope === "teams" ? (
          <TeamsInsightsBody range={teamsRange} />
        ) : (
          <TodayLoopProviders>
            <InsightsYouContent period={period} />
          </TodayLoopProviders>
        )}
      </PageShell>
    )
  );
}
