/*
 * Placeholders for the board and for single widgets, along with the body element that real widgets
 * use too. A type leads through its catalogue entry to one of the shared placeholder bodies. The
 * board's version puts them where the stored layout will show the widgets, so that little moves
 * when the content arrives.
 */
import type { ReactNode } from "react";
import { useTranslation } from "../../../base/i18n";
import { classNames } from "../../../kit/class-names";
import { formatTodayHeading } from "../../../kit/dates/format";
import { RdListSkeleton } from "../../../kit/rows/row-skeletons";
import { MetricStripSkeleton } from "../../../kit/states/metric-card";
import { SkeletonBlock, SkeletonRegion, SkeletonText } from "../../../kit/states/skeleton";
import { TodayFrame } from "../list/frames";
import { WIDGET_DEFINITIONS, type WidgetType } from "./catalogue";
import { compactLayoutVertical } from "./layout";
import { dashboardLayoutPrefs } from "./stored-layout";
import "./frame.css";

/**
 * Created once and reused by all widgets of the same kind. The keys have to match the `body`
 * values of the catalogue, or the lookup below fails to compile.
 */
const BODY_SKELETONS = {
  checks: <RdListSkeleton rows={3} lead="square" meta />,
  people: <RdListSkeleton rows={3} lead="avatar" meta />,
  rows: <RdListSkeleton rows={3} meta />,
  metrics: <MetricStripSkeleton variant="embedded" />,
  planning: (
    <div className="widget-ritual">
      <SkeletonBlock width={32} height={32} radius={7} />
      <p>
        <SkeletonText width="72%" />
      </p>
      <SkeletonBlock width={112} height={30} radius={7} />
    </div>
  ),
};

/**
 * For example, `upcoming` has the body "checks" and so gets three rows with a square in front.
 */
export const WidgetBodySkeleton = ({ type }: { type: WidgetType }) => BODY_SKELETONS[WIDGET_DEFINITIONS[type].body];

/**
 * The frame and the placeholder board both use this, so the padding is the same before and after
 * loading. Lists get none, as their rows reach the edges.
 */
export function WidgetBody({ type, children }: { type: WidgetType; children: ReactNode }) {
  const { body } = WIDGET_DEFINITIONS[type];
  const isPadded = body === "planning" || body === "metrics";
  return <div className={classNames("home-widget__body", isPadded && "home-widget__body--pad")}>{children}</div>;
}

/** Placeholders at the positions of the user's own widgets. */
export function HomeWidgetsSkeleton() {
  const { t } = useTranslation();
  // Compacted below because the real grid does that as well; a stored gap would otherwise put the
  // placeholders lower than the widgets. CSS grid lines count from 1, so 1 is added to each
  // position: column 12, row 3 with a size of 12x6 becomes "4 / 13 / span 6 / span 12".
  const { layout } = dashboardLayoutPrefs.useValue();
  return (
    <TodayFrame>
      <SkeletonRegion label={t("Loading today")}>
        <div>
          <p className="today__date">{formatTodayHeading(new Date())}</p>
          <div className="home-board home-board--loading">
            {compactLayoutVertical(layout).map(({ instanceId, type, x, y, w, h }) => (
              <div
                key={instanceId}
                className="home-widget"
                style={{ gridArea: `${y + 1} / ${x + 1} / span ${h} / span ${w}` }}
              >
                <div className="home-widget__head">
                  <SkeletonText width={72} />
                </div>
                <WidgetBody type={type}>
                  <WidgetBodySkeleton type={type} />
                </WidgetBody>
              </div>
            ))}
          </div>
        </div>
      </SkeletonRegion>
    </TodayFrame>
  );
}
