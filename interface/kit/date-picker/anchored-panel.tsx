import type { RefObject } from "react";
import { createPortal } from "react-dom";
import { dayKeyFromDate } from "../dates/days";
import { DatePickerPanel } from "./panel";
import { useDatePickerPosition } from "./position";
import { resolveDatePickerPreset } from "./presets";
import type { useDatePickerPopover } from "./use-date-picker-popover";

interface AnchoredDatePanelProps {
  popover: ReturnType<typeof useDatePickerPopover>;
  panelId: string;
  anchorRef: RefObject<HTMLElement | null>;
  onSelect: (dayKey: string) => void;
}

/** The date panel without a field. No day is selected in it, and choosing one closes it. */
export function AnchoredDatePanel({ popover, panelId, anchorRef, onSelect }: AnchoredDatePanelProps) {
  const position = useDatePickerPosition(popover.mounted, anchorRef);
  const choose = (dayKey: string) => {
    popover.close();
    onSelect(dayKey);
  };
  return (
    position &&
    createPortal(
      <DatePickerPanel
        {...position}
        panelId={panelId}
        exiting={popover.exiting}
        monthAnchor={popover.monthAnchor}
        todayKey={dayKeyFromDate(new Date())}
        value=""
        autoFocusGrid={popover.focusGrid}
        onSelectDay={choose}
        onSelectPreset={(id) => choose(resolveDatePickerPreset(id))}
        onMonthChange={popover.setMonthAnchor}
      />,
      document.body,
    )
  );
}
