import { useMemo } from "react";
import { useAuth } from "../../../auth/auth-context";
import { useTranslation } from "../../../base/i18n";
import { SKELETON_LOADING_OPTIONS } from "../../../base/use-smooth-loading";
import { TeamAvatar } from "../../../kit/avatar";
import { barPercent } from "../../../kit/charts/scale";
import { classNames } from "../../../kit/class-names";
import { useTodayKey } from "../../../kit/dates/use-today-key";
import { FormAlert } from "../../../kit/fields/form-alert";
import { AsyncContent } from "../../../kit/states/async-content";
import { CompactEmptyRow } from "../../../kit/states/empty-state";
import { MetricCard } from "../../../kit/states/metric-card";
import type { TeamsInsightsRange } from "../header";
import { buildTeamsInsightsModel, type TeamRow } from "./model";
import { TeamsInsightsSkeleton, TeamsTableFrame } from "./skeleton";
import { useAllTeamsTasks } from "./use-all-teams-tasks";
import "./body.css";

export function TeamsInsightsBody({ range }: { range: TeamsInsightsRange }) {
  const { t } = useTranslation();
  const userId = useAuth().user?.id;
  const { rootTeams, tasks, isLoading, error } = useAllTeamsTasks();
  const todayKey = useTodayKey();
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new day moves the range
  const model = useMemo(
    () => buildTeamsInsightsModel(rootTeams, tasks, userId, range, new Date()),
    [rootTeams, tasks, userId, range, todayKey, t],
  );
  const { text, tone } = model.completedDelta;
  return (
    <>
      {error && <FormAlert variant="error" message={error} />}
      <AsyncContent
        {...SKELETON_LOADING_OPTIONS}
        loading={isLoading}
        label={t("Loading team insights")}
        fallback={<TeamsInsightsSkeleton />}
      >
        <div className="insights">
          <div className="metric-strip">
            <MetricCard
              label={t("Completed by your teams")}
              value={model.completed}
              delta={text}
              deltaUp={tone === "up"}
              className={classNames(tone === "down" && "team-metric--down")}
            />
            <MetricCard label={t("Your share")} value={`${model.sharePercent}%`} delta={model.shareDetail} />
            <MetricCard
              label={t("Overdue now")}
              value={model.overdue}
              delta={model.overdueDetail}
              tone={model.overdue > 0 ? "danger" : "neutral"}
            />
          </div>
          {model.rows.length > 0 ? (
            <TeamsInsightsTable rows={model.rows} />
          ) : (
            <CompactEmptyRow title={t("No teams yet.")} />
          )}
        </div>
      </AsyncContent>
    </>
  );
}

const TeamsInsightsTable = ({ rows }: { rows: readonly TeamRow[] }) => (
  // Focusable, because otherwise this view couldn't be scrolled with the keyboard.
  <TeamsTableFrame tabIndex={0}>
    {rows.map(({ id, name, completed, open, overdue, trend }) => (
      <tr key={id}>
        <th scope="row">
          <span className="team-figures__team">
            <TeamAvatar id={id} name={name} />
            <span className="clip">{name}</span>
          </span>
        </th>
        <td>{completed}</td>
        <td>{open}</td>
        <td className={classNames(overdue > 0 && "team-figures__overdue")}>{overdue}</td>
        <td>
          <WeeklyTrendSparkline values={trend} />
        </td>
      </tr>
    ))}
  </TeamsTableFrame>
);

function WeeklyTrendSparkline({ values }: { values: readonly number[] }) {
  const latest = values.at(-1) ?? 0;
  const max = Math.max(0, ...values);
  const label =
    values.length > 1
      ? `Completed per week, oldest to newest: ${values.join(", ")}. Latest week: ${latest}`
      : `Completed in the latest week: ${latest}`;
  return (
    <span className="sparkline" role="img" title={label}>
      {values.map((value, week) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: weeks never move
        <i key={week} data-count={value} style={{ height: `${barPercent(value, max, 16)}%` }} />
      ))}
      <span>{latest}</span>
    </span>
  );
}
