import type { AutomationRun } from "@shared/company/automations/runs";
import { type ReactNode, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { CompanyListSkeleton } from "../../company/skeletons";
import type { ResourceState } from "../../data/resource";
import { classNames } from "../../kit/class-names";
import { formatMediumDateTime } from "../../kit/dates/format";
import { RelativeTime } from "../../kit/dates/relative-time";
import { AsyncContent } from "../../kit/states/async-content";
import { EmptyState } from "../../kit/states/empty-state";
import { ErrorState } from "../../kit/states/error-state";
import { StateHeadingContext } from "../../kit/states/state-title";
import { BuilderPanes } from "../builder/panes";
import { automationRunDetail, RunDot, runTitle } from "./run-status";
import { AutomationRunSteps } from "./run-steps";
import "./runs.css";

const RECENT = 5;

type Runs = ResourceState<readonly AutomationRun[]>;

function RunRowBody({ run }: { run: AutomationRun }) {
  const { t } = useTranslation();
  const detail = automationRunDetail(run);
  const total = run.steps.length;
  const done = run.steps.filter(({ status }) => status === "succeeded").length;
  return (
    <>
      <RunDot status={run.status} />
      <span className="clip">{runTitle(run)}</span>
      <span className="run-row__end run-row__steps">
        {total > 0 && t("{{done}} of {{total}} steps", { done, total })}
      </span>
      <RelativeTime iso={run.startedAt} />
      {detail && <small className={classNames(run.status === "failed" && "is-error")}>{detail}</small>}
    </>
  );
}

interface RunListProps {
  runs: Runs;
  skeletonRows: number;
  emptyHint: string;
  children: ReactNode;
}

/** A failed load must not look like a rule that has never run. */
function RunList({
  runs: { data, isLoading, isUnavailable, error, refresh },
  skeletonRows,
  emptyHint,
  children,
}: RunListProps) {
  const { t } = useTranslation();
  return (
    <AsyncContent loading={isLoading} fallback={<CompanyListSkeleton rows={skeletonRows} />}>
      {isUnavailable ? (
        <ErrorState compact message={error ?? ""} onRetry={refresh} />
      ) : data.length === 0 ? (
        <EmptyState compact align="start" title={t("No runs yet")} hint={emptyHint} />
      ) : (
        <ul>{children}</ul>
      )}
    </AsyncContent>
  );
}

export function AutomationRecentRuns({ runs }: { runs: Runs }) {
  const { t } = useTranslation();
  return (
    <section className="recent-runs">
      <h2>{t("Recent runs")}</h2>
      <StateHeadingContext value="h3">
        <RunList runs={runs} skeletonRows={3} emptyHint={t("Each time it runs, it shows up here.")}>
          {runs.data.slice(0, RECENT).map((run) => (
            <li key={run.id} className="run-row">
              <RunRowBody run={run} />
            </li>
          ))}
        </RunList>
      </StateHeadingContext>
    </section>
  );
}

export function AutomationRunsView({ runs }: { runs: Runs }) {
  const { t } = useTranslation();
  const [chosenId, setChosenId] = useState<string | null>(null);
  const chosen = runs.data.find(({ id }) => id === chosenId) ?? runs.data[0];
  const side = chosen && (
    <>
      <div className="run-head">
        <h2>{runTitle(chosen)}</h2>
        <small>{formatMediumDateTime(chosen.startedAt)}</small>
      </div>
      <AutomationRunSteps run={chosen} />
    </>
  );
  return (
    <BuilderPanes side={side}>
      <RunList runs={runs} skeletonRows={6} emptyHint={t("Runs show up here after the trigger fires.")}>
        {runs.data.map((run) => (
          <li key={run.id}>
            <button type="button" className="run-row" aria-pressed={run === chosen} onClick={() => setChosenId(run.id)}>
              <RunRowBody run={run} />
            </button>
          </li>
        ))}
      </RunList>
    </BuilderPanes>
  );
}
