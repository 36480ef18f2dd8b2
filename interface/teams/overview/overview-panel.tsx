import { MINUTE_MS } from "@shared/common/durations";
import { computeTeamInsightsFromTasks } from "@shared/productivity/insights";
import type { Task } from "@shared/productivity/tasks";
import { useMemo } from "react";
import { useTranslation } from "../../base/i18n";
import { useTick } from "../../base/use-tick";
import { TeamOverviewLayout } from "../../core/teams/layout/frames";
import { useTeamPage } from "../../core/teams/page-context";
import { useTeamPresence } from "../../core/teams/presence";
import { TeamAvatar } from "../../kit/avatar";
import { formatInteger } from "../../kit/dates/format";
import { useTimeZone } from "../../kit/dates/use-time-zone";
import { Hero } from "../../kit/page/hero";
import { MetricCard, MetricStripSkeleton } from "../../kit/states/metric-card";
import { useTasksRefresh } from "../../tasks/store/use-tasks-refresh";
import { TeamOverviewActivity } from "./activity-card";
import { formatNextDueLabel, formatTeamOverviewSubtitle } from "./summary";
import { TeamOverviewUpNext } from "./up-next-card";
import "./overview-panel.css";

export function TeamOverviewPanel() {
  const { scope, callerRole, channels } = useTeamPage();
  const { tasks, hasList, error, list } = useTasksRefresh({
    enabled: true,
    scope: { ...scope, callerRole, channels },
    remoteFilterSpec: {},
    archived: false,
  });
  // If the tasks couldn't be loaded, don't show 0.
  const failure = !hasList && error ? { message: error, onRetry: list.refresh } : null;
  const isLoading = !hasList && !failure;
  return (
    <div className="team-panel team-panel--overview">
      <TeamHero />
      {isLoading && <MetricStripSkeleton variant="embedded" />}
      {hasList && <TeamOverviewStats tasks={tasks} />}
      <TeamOverviewLayout
        left={<TeamOverviewUpNext tasks={tasks} isLoading={isLoading} failure={failure} />}
        right={<TeamOverviewActivity tasks={tasks} isLoading={isLoading} hasFailed={failure !== null} />}
      />
    </div>
  );
}

function TeamHero() {
  useTranslation();
  const { team, members } = useTeamPage();
  const { getPresence } = useTeamPresence();
  const online = members.filter(({ userId }) => getPresence(userId) === "online").length;
  return (
    <Hero mark={<TeamAvatar id={team.id} name={team.name} avatarUrl={team.avatarUrl} size="lg" />} title={team.name}>
      {formatTeamOverviewSubtitle(team.description, members.length || (team.memberCount ?? 0), online)}
    </Hero>
  );
}

function TeamOverviewStats({ tasks }: { tasks: readonly Task[] }) {
  const { t } = useTranslation();
  useTick(MINUTE_MS);
  const minute = Math.floor(Date.now() / MINUTE_MS);
  const timeZone = useTimeZone();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the figures depend on the clock, its zone and the language too
  const { open, completedThisWeek, overdue, nextDue } = useMemo(
    () => ({ ...computeTeamInsightsFromTasks(tasks), nextDue: formatNextDueLabel(tasks) }),
    [tasks, minute, timeZone, t],
  );
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset is for form controls
    <div className="metric-strip" role="group" aria-label={t("Team summary")}>
      <MetricCard variant="embedded" label={t("Open tasks")} value={formatInteger(open)} />
      <MetricCard variant="embedded" label={t("Done this week")} value={formatInteger(completedThisWeek)} />
      <MetricCard
        variant="embedded"
        label={t("Overdue")}
        value={formatInteger(overdue)}
        tone={overdue > 0 ? "danger" : "neutral"}
      />
      {nextDue && <MetricCard variant="embedded" label={t("Next due")} value={nextDue} />}
    </div>
  );
}
