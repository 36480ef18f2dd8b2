import type { ComponentProps } from "react";
import { useTranslation } from "../../../base/i18n";
import { MetricStripSkeleton } from "../../../kit/states/metric-card";
import { repeated, SkeletonBlock, SkeletonText } from "../../../kit/states/skeleton";

export function TeamsTableFrame({ children, ...table }: ComponentProps<"table">) {
  const { t } = useTranslation();
  return (
    <table {...table} className="team-figures" aria-label={t("Teams")}>
      <thead>
        <tr>
          {[
            t("Team"),
            t("Completed", { context: "tasks" }),
            t("Open", { context: "tasks" }),
            t("Overdue"),
            t("Weekly trend"),
          ].map((heading) => (
            <th key={heading} scope="col">
              {heading}
            </th>
          ))}
        </tr>
      </thead>
      <tbody>{children}</tbody>
    </table>
  );
}

export const TeamsInsightsSkeleton = () => (
  <div className="insights insights--loading" aria-hidden="true">
    <MetricStripSkeleton count={3} />
    <TeamsTableFrame>
      {repeated(3, () => (
        <tr>
          <td>
            <span className="team-figures__team">
              <SkeletonBlock width={22} height={22} radius={6} />
              <SkeletonText width="48%" />
            </span>
          </td>
          {repeated(4, (column) => (
            <td>
              <SkeletonText width={column < 3 ? 20 : 80} />
            </td>
          ))}
        </tr>
      ))}
    </TeamsTableFrame>
  </div>
);
