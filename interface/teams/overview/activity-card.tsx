import type { Task } from "@shared/productivity/tasks";
import { useMemo } from "react";
import { useTranslation } from "../../base/i18n";
import { DASHBOARD_WIDGET_LOADING_OPTIONS } from "../../base/use-smooth-loading";
import { TeamOverviewWidget } from "../../core/teams/layout/frames";
import { useTeamPage } from "../../core/teams/page-context";
import { RelativeTime } from "../../kit/dates/relative-time";
import { KindBadge, type KindBadgeProps } from "../../kit/kind-badge";
import { AsyncContent } from "../../kit/states/async-content";
import { IllustratedEmpty } from "../../kit/states/empty-state";
import { TeamOverviewWidgetBodySkeleton } from "../layout/tab-skeletons";
import { buildTeamOverviewActivity, parseTeamOverviewActivitySegments, type TeamActivityItem } from "./activity";
import "../../kit/mentions/mentions.css";

const BADGES: Readonly<Record<TeamActivityItem["kind"], KindBadgeProps>> = {
  completion: { icon: "check", tone: "success" },
  join: { icon: "user", tone: "accent" },
  channel: { icon: "hash", tone: "info" },
};

interface ActivityProps {
  tasks: readonly Task[];
  isLoading: boolean;
  /** The tasks couldn't be loaded. */
  hasFailed: boolean;
}

export function TeamOverviewActivity({ tasks, isLoading, hasFailed }: ActivityProps) {
  const { t } = useTranslation();
  const { members, channels, hasLoaded } = useTeamPage();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the sentences change with the language
  const items = useMemo(() => buildTeamOverviewActivity({ members, channels, tasks }), [members, channels, tasks, t]);
  if (hasFailed && hasLoaded && items.length === 0) {
    return null;
  }
  return (
    <TeamOverviewWidget title={t("Activity")}>
      <AsyncContent
        {...DASHBOARD_WIDGET_LOADING_OPTIONS}
        // Without the members, the sentences would have no names.
        loading={isLoading || !hasLoaded}
        label={t("Loading activity")}
        fallback={<TeamOverviewWidgetBodySkeleton variant="activity" />}
      >
        {items.length > 0 ? (
          <ol className="team-activity">
            {items.map(({ id, kind, text, whenIso }) => (
              <li key={id}>
                <KindBadge {...BADGES[kind]} size="sm" />
                <TeamOverviewActivityText sentence={text} />
                <RelativeTime iso={whenIso} />
              </li>
            ))}
          </ol>
        ) : (
          <IllustratedEmpty
            compact
            icon="clock"
            title={t("Quiet for now")}
            hint={t("Activity will appear here as your team works together.")}
          />
        )}
      </AsyncContent>
    </TeamOverviewWidget>
  );
}

const TeamOverviewActivityText = ({ sentence }: { sentence: string }) => (
  <p>
    {parseTeamOverviewActivitySegments(sentence).map(({ text, place, isMention }) => (
      <span key={place} className={isMention ? "mention-text" : undefined}>
        {text}
      </span>
    ))}
  </p>
);
