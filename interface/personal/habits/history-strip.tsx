import { msg } from "@shared/i18n/msg";
import { useTranslation } from "../../base/i18n";
import {
  buildHabitHistoryDayLetters,
  formatHabitHistoryCellTitle,
  formatHabitHistorySummary,
  type HabitHistoryCell,
} from "./history";
import "./table.css";
import "./history-strip.css";

/** The row sets the colour. */
export const HabitHistoryStrip = ({ cells }: { cells: readonly HabitHistoryCell[] }) => (
  <span className="habit-strip" role="img" aria-label={formatHabitHistorySummary(cells)}>
    {cells.map((cell) => (
      <i key={cell.date} className={`habit-cell habit-cell--${cell.state}`} title={formatHabitHistoryCellTitle(cell)} />
    ))}
  </span>
);

export const HabitHistoryColumnHeader = ({ todayKey, dayCount }: { todayKey: string; dayCount: number }) => (
  <span className="habit-letters" aria-hidden="true">
    {buildHabitHistoryDayLetters(todayKey, dayCount).map((letter, day) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: letters may repeat and never move
      <span key={day}>{letter}</span>
    ))}
  </span>
);

const LEGEND = {
  done: msg("Done"),
  missed: msg("Missed"),
  due: msg("Due today", { context: "habit" }),
  off: msg("Not scheduled"),
};

export function HabitHistoryLegend() {
  const { t } = useTranslation();
  return (
    <ul className="habit-legend" aria-label={t("History key")}>
      {Object.entries(LEGEND).map(([state, label]) => (
        <li key={state}>
          <i className={`habit-cell habit-cell--${state}`} />
          {t(label, { context: "habit" })}
        </li>
      ))}
    </ul>
  );
}
