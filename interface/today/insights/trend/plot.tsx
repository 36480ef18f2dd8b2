import { type RefObject, useId, useLayoutEffect, useRef, useState } from "react";
import type { ChartBar } from "../../../kit/charts/bars";
import { classNames } from "../../../kit/class-names";
import { computeTooltipPosition, type TooltipPosition } from "../../../kit/floating/placement";
import { TooltipBubble } from "../../../kit/floating/tooltip";
import type { CompletionChartType } from "./chart-type";
import {
  BASELINE,
  buildTrendAreaPath,
  buildTrendChartPoints,
  buildTrendPolyline,
  CHART_HEIGHT,
  CHART_WIDTH,
  PADDING_Y,
  scaleMaximum,
  type TrendPoint,
  trendBarPath,
  trendHitBand,
} from "./geometry";
import { formatTaskCount } from "./series";

interface CompletionTrendPlotProps {
  series: readonly ChartBar[];
  type: CompletionChartType;
  ariaLabel: string;
}

export function CompletionTrendPlot({ series, type, ariaLabel }: CompletionTrendPlotProps) {
  const surfaceRef = useRef<SVGSVGElement>(null);
  const [activeLabel, setActiveLabel] = useState<string | null>(null);
  const points = buildTrendChartPoints(series);
  const active = points.find(({ label }) => label === activeLabel);
  const Marks = type === "bar" ? TrendBarMarks : TrendLineMarks;
  return (
    <>
      <svg
        ref={surfaceRef}
        viewBox={`0 0 ${CHART_WIDTH} ${CHART_HEIGHT}`}
        role="img"
        aria-label={ariaLabel}
        onPointerLeave={() => setActiveLabel(null)}
      >
        <path className="trend__rule" d={`M0,${BASELINE} H${CHART_WIDTH}`} />
        <path className="trend__rule trend__rule--guide" d={`M0,${PADDING_Y} H${CHART_WIDTH}`} />
        <text className="trend__tick" y={PADDING_Y - 3}>
          {scaleMaximum(series)}
        </text>
        <text className="trend__tick" y={BASELINE - 3}>
          0
        </text>
        <Marks points={points} active={active} type={type} />
        {points.map(({ label }, index) => (
          <rect
            key={label}
            {...trendHitBand(index, points.length)}
            height={CHART_HEIGHT}
            fill="transparent"
            onPointerEnter={() => setActiveLabel(label)}
          />
        ))}
      </svg>
      {active && (
        <CompletionChartTip
          surfaceRef={surfaceRef}
          x={active.x}
          y={type === "bar" ? Math.min(active.y, BASELINE - 2) : active.y}
          text={`${active.label} · ${formatTaskCount(active.value)}${type === "cumulative" ? " so far" : ""}`}
        />
      )}
    </>
  );
}

interface MarksProps {
  points: readonly TrendPoint[];
  active: TrendPoint | undefined;
  type: CompletionChartType;
}

const TrendBarMarks = ({ points, active }: MarksProps) =>
  points
    .filter(({ value }) => value > 0)
    .map((point) => (
      <path
        key={point.label}
        className={classNames("trend__bar", point === active && "is-active")}
        d={trendBarPath(point, points.length)}
      />
    ));

function TrendLineMarks({ points, active, type }: MarksProps) {
  const gradientId = useId();
  return (
    <>
      {type === "cumulative" && (
        <>
          <linearGradient id={gradientId} x2="0" y2="1">
            <stop stopColor="currentColor" stopOpacity={0.32} />
            <stop offset="1" stopColor="currentColor" stopOpacity={0.04} />
          </linearGradient>
          <path d={buildTrendAreaPath(points)} fill={`url(#${gradientId})`} />
        </>
      )}
      <polyline className="trend__line" points={buildTrendPolyline(points)} />
      {points
        .filter((point) => point === active || (type === "line" && point.value > 0))
        .map((point) => (
          <circle
            key={point.label}
            className={classNames("trend__dot", point === active && "is-active")}
            cx={point.x}
            cy={point.y}
            r={point === active ? 5 : 4}
          />
        ))}
    </>
  );
}

interface CompletionChartTipProps {
  surfaceRef: RefObject<SVGSVGElement | null>;
  /** In the chart's own units. */
  x: number;
  y: number;
  text: string;
}

function CompletionChartTip({ surfaceRef, x, y, text }: CompletionChartTipProps) {
  const [position, setPosition] = useState<TooltipPosition | null>(null);
  useLayoutEffect(() => {
    const toScreen = surfaceRef.current?.getScreenCTM();
    const point = toScreen && new DOMPoint(x, y).matrixTransform(toScreen);
    setPosition(point ? computeTooltipPosition(new DOMRect(point.x, point.y)) : null);
  }, [surfaceRef, x, y]);
  return position && <TooltipBubble position={position}>{text}</TooltipBubble>;
}
