import { classNames } from "../class-names";
import { ProgressBar } from "../states/progress-bar";
import { barPercent, largestValue } from "./scale";
import "./bars.css";

export interface ChartBar {
  label: string;
  value: number;
  tone?: "neutral" | "success" | "warning" | "danger";
  /** The tooltip. Defaults to the label with the value. */
  title?: string;
}

const titleOf = ({ title, label, value }: ChartBar) => title ?? `${label}: ${value}`;

interface ColumnsProps {
  bars: readonly (ChartBar & { current?: boolean })[];
  /** Describes the chart to screen readers. Without a name they skip it, so add a `ChartTable`. */
  name?: string;
  /** Show a label under every nth column only. */
  labelEvery?: number;
  /** Show the values in tooltips only. */
  dense?: boolean;
}

export function Columns({ bars, name, labelEvery = 1, dense = false }: ColumnsProps) {
  const max = largestValue(bars);
  return (
    <div
      className={classNames("day-bars", dense && "day-bars--dense")}
      role="img"
      aria-label={name}
      aria-hidden={!name}
    >
      {bars.map((bar, index) => (
        <div
          // biome-ignore lint/suspicious/noArrayIndexKey: labels may repeat, and columns never move
          key={index}
          className={classNames("day-bars__col", bar.current && "is-current")}
          data-tone={bar.tone}
          title={titleOf(bar)}
        >
          <div className="day-bars__track">
            <i
              className="day-bars__fill"
              data-count={bar.value}
              style={{ height: `${barPercent(bar.value, max, 6)}%` }}
            />
          </div>
          <span>{index % labelEvery === 0 && bar.label}</span>
        </div>
      ))}
    </div>
  );
}

/** Bars in the given order. A bar with its own colour also gets a dot before its label. */
export function RankedBars({ bars }: { bars: readonly (ChartBar & { color?: string })[] }) {
  const max = largestValue(bars);
  return (
    <ul className={classNames("ranked-bars", bars.some(({ color }) => color) && "ranked-bars--colored")}>
      {bars.map((bar, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: labels may repeat, and rows have no state
        <li key={index} data-tone={bar.tone} title={titleOf(bar)} style={{ "--bar": bar.color }}>
          <span className="clip">{bar.label}</span>
          <ProgressBar percent={barPercent(bar.value, max, 1)} />
          <span className="num">{bar.value}</span>
        </li>
      ))}
    </ul>
  );
}

interface ChartTableProps {
  caption: string;
  headers?: readonly [label: string, value: string];
  bars: readonly ChartBar[];
}

/** A chart's numbers for screen readers. */
export const ChartTable = ({ caption, headers, bars }: ChartTableProps) => (
  <div className="sr">
    <table>
      <caption>{caption}</caption>
      {headers && (
        <thead>
          <tr>
            <th scope="col">{headers[0]}</th>
            <th scope="col">{headers[1]}</th>
          </tr>
        </thead>
      )}
      <tbody>
        {bars.map(({ label, value }, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: labels may repeat
          <tr key={index}>
            <th scope="row">{label}</th>
            <td>{value}</td>
          </tr>
        ))}
      </tbody>
    </table>
  </div>
);
