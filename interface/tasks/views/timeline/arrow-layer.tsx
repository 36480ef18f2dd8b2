import { classNames } from "../../../kit/class-names";
import { shareOfDays } from "../geometry";
import type { arrowsAmong } from "./arrows";

interface TimelineArrowsProps {
  arrows: ReturnType<typeof arrowsAmong>;
  days: number;
  rowCount: number;
}

export const TimelineArrows = ({ arrows, ...size }: TimelineArrowsProps) => (
  <svg className="pj-tl__arrows" aria-hidden="true">
    <ArrowGroup {...size} arrows={arrows.filter(({ conflict }) => !conflict)} />
    <ArrowGroup {...size} arrows={arrows.filter(({ conflict }) => conflict)} />
  </svg>
);

/**
 * All arrows of the same style as a single path, stretched over the rows. The arrowheads are separate elements, so that
 * they aren't distorted.
 */
function ArrowGroup({ arrows, days, rowCount }: TimelineArrowsProps) {
  const heads = new Map(arrows.map(({ head }) => [head.y, head.x]));
  return (
    arrows.length > 0 && (
      <g className={classNames("pj-tl__arrow", arrows[0]?.conflict && "is-conflict")}>
        <svg viewBox={`0 0 ${days} ${rowCount}`} preserveAspectRatio="none" aria-hidden="true">
          <path d={arrows.map(({ d }) => d).join(" ")} />
        </svg>
        {[...heads].map(([y, x]) => (
          <svg key={y} x={shareOfDays(x, days)} y={`${(y / rowCount) * 100}%`} aria-hidden="true">
            <polygon points="0,0 -6,-3.5 -6,3.5" />
          </svg>
        ))}
      </g>
    )
  );
}
