import { english } from "@shared/i18n/msg";
import { useTranslation } from "../../../base/i18n";
import { Button } from "../../../kit/button";
import { Chip } from "../../../kit/chip";
import { SegmentedControl } from "../../../kit/fields/segmented-control";
import { SettingsSwitch } from "../../../kit/fields/switch";
import { IconButton } from "../../../kit/icon-button";
import { RdIcon } from "../../../kit/rd-icon";
import type { TimelineZoom } from "./range";

interface TimelineToolbarProps {
  zoom: TimelineZoom;
  rangeLabel: string;
  onToday: () => void;
  onShift: (direction: 1 | -1) => void;
  onZoom: (zoom: TimelineZoom) => void;
  /** Undefined if the tasks have no dependencies. */
  dependencies?: { shown: boolean; conflictCount: number; onToggle: () => void; onConflict: () => void };
}

export function TimelineToolbar({ zoom, rangeLabel, onToday, onShift, onZoom, dependencies }: TimelineToolbarProps) {
  const { t } = useTranslation();
  const step = (direction: 1 | -1, label: string) => (
    <IconButton icon={direction < 0 ? "left" : "right"} label={label} onClick={() => onShift(direction)} />
  );
  return (
    <div className="chart-view__toolbar">
      <Button size="sm" onClick={onToday}>
        {t("Today")}
      </Button>
      {step(-1, t("Earlier"))}
      {step(1, t("Later", { context: "timeline" }))}
      <span className="pj-tl__range clip num" aria-live="polite">
        {rangeLabel}
      </span>
      <span className="chart-view__spacer" />
      {dependencies && dependencies.conflictCount > 0 && (
        <Chip as="button" tone="danger" icon={<RdIcon name="info" size="sm" />} onClick={dependencies.onConflict}>
          {dependencies.conflictCount === 1
            ? t("1 date conflict")
            : english(`${dependencies.conflictCount} date conflicts`)}
        </Chip>
      )}
      {dependencies && (
        // biome-ignore lint/a11y/noLabelWithoutControl: the switch is a button
        <label className="pj-tl__switch">
          <SettingsSwitch checked={dependencies.shown} ariaLabel={t("Dependencies")} onToggle={dependencies.onToggle} />
          {t("Dependencies")}
        </label>
      )}
      <SegmentedControl
        ariaLabel={t("Zoom")}
        options={[
          { value: "week", label: t("Week") },
          { value: "month", label: t("Month") },
          { value: "quarter", label: t("Quarter") },
        ]}
        value={zoom}
        onChange={onZoom}
      />
    </div>
  );
}
