import { english } from "@shared/i18n/msg";
import type { KeyboardEvent } from "react";
import { useTranslation } from "../../base/i18n";
import { classNames } from "../class-names";
import { isValidDayKey } from "../dates/days";
import { keepTabInside } from "../dialog/focus-trap";
import { popoverMotionClass } from "../dialog/presence";
import { OWN_EVENTS } from "../floating/own-events";
import { RdIcon } from "../rd-icon";
import { TimePicker } from "../time-picker/time-picker";
import { DatePickerMonthHeader, DatePickerMonthView } from "./month-view";
import { DATE_PICKER_PANEL_WIDTH, type DatePickerPosition } from "./position";
import {
  DATE_PICKER_PRESETS,
  type DatePickerPresetId,
  formatDatePickerPresetMeta,
  resolveDatePickerPreset,
} from "./presets";
import "../layers.css";
import "../floating/popover.css";
import "../menus/menu.css";
import "./date-picker.css";

interface DatePickerPanelProps extends DatePickerPosition {
  panelId: string;
  exiting: boolean;
  monthAnchor: Date;
  todayKey: string;
  /** A day key, or "" for no date. */
  value: string;
  activePresetId?: DatePickerPresetId;
  autoFocusGrid: boolean;
  timeValue?: string;
  /** Adds a row for the time. */
  onTimeChange?: (time: string) => void;
  onSelectDay: (dayKey: string) => void;
  onSelectPreset: (id: DatePickerPresetId) => void;
  onClearDate?: () => void;
  onMonthChange: (monthAnchor: Date) => void;
}

/** Common dates, a month and optionally a time. The caller positions it. */
export function DatePickerPanel({
  panelId,
  exiting,
  top,
  left,
  maxHeight,
  transform,
  autoFocusGrid,
  timeValue = "",
  onTimeChange,
  ...dates
}: DatePickerPanelProps) {
  const { t } = useTranslation();
  const keepTab = (event: KeyboardEvent<HTMLElement>) => {
    if (event.key === "Tab") {
      keepTabInside(event.nativeEvent, event.currentTarget);
    }
  };
  return (
    <div
      {...OWN_EVENTS}
      id={panelId}
      className={classNames("ui-popover", "ui-floating", "date-picker__panel", popoverMotionClass(exiting))}
      inert={exiting}
      role="dialog"
      aria-label={t("Choose date")}
      style={{ top, left, maxHeight, transform, width: DATE_PICKER_PANEL_WIDTH }}
      onKeyDown={keepTab}
    >
      <QuickDates {...dates} />
      <DatePickerMonthHeader {...dates} />
      <DatePickerMonthView {...dates} autoFocus={autoFocusGrid} />
      {onTimeChange && <DatePickerTimeRow value={timeValue} disabled={!dates.value} onChange={onTimeChange} />}
    </div>
  );
}

type QuickDatesProps = Pick<DatePickerPanelProps, "value" | "activePresetId" | "onSelectPreset" | "onClearDate">;

function QuickDates({ value, activePresetId, onSelectPreset, onClearDate }: QuickDatesProps) {
  const { t } = useTranslation();
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset has a layout of its own
    <div className="date-picker__quick" role="group" aria-label={t("Quick dates")}>
      {DATE_PICKER_PRESETS.map(({ id, label, icon }) => (
        <button
          key={id}
          type="button"
          className={classNames("ui-menu__item", id === activePresetId && "is-active")}
          aria-pressed={id === activePresetId}
          onClick={() => onSelectPreset(id)}
        >
          <RdIcon name={icon} size="sm" />
          <span>{t(label)}</span>
          <span className="end" aria-hidden="true">
            {formatDatePickerPresetMeta(id, resolveDatePickerPreset(id))}
          </span>
        </button>
      ))}
      {onClearDate && isValidDayKey(value) && (
        <button type="button" className="ui-menu__item" onClick={onClearDate}>
          <RdIcon name="x" size="sm" />
          <span>{t("No date")}</span>
        </button>
      )}
    </div>
  );
}

interface DatePickerTimeRowProps {
  value: string;
  disabled: boolean;
  onChange: (time: string) => void;
}

function DatePickerTimeRow(field: DatePickerTimeRowProps) {
  const { t } = useTranslation();
  return (
    <div className="date-picker__time">
      <span aria-hidden="true">{t("Time")}</span>
      <TimePicker {...field} allowPicker={false} placeholder={english("9:00 AM")} aria-label={t("Due time")} />
    </div>
  );
}
