import type { ReactNode } from "react";
import { classNames } from "../../../kit/class-names";
import { SettingsSwitch } from "../../../kit/fields/switch";
import { WindowedList } from "../../../kit/rows/windowed-list";
import "./rows.css";

/** The headings of the two columns. Screen readers skip them. */
export const MapHead = ({ left, right }: { left: string; right?: string }) => (
  <div className="map-row map-row--head" aria-hidden="true">
    <span>{left}</span>
    <span>→</span>
    <span>{right}</span>
  </div>
);

interface MapRowProps {
  label: string;
  hint?: string;
  /** True if nothing can be selected. */
  isOff?: boolean;
  children: ReactNode;
}

/** Shows an item of the tool on the left, and what it is mapped to on the right. */
export const MapRow = ({ label, hint, isOff, children }: MapRowProps) => (
  <div className={classNames("map-row", isOff && "map-row--off")}>
    <div className="map-row__label">
      <b>{label}</b>
      {hint && <p>{hint}</p>}
    </div>
    <span aria-hidden="true">→</span>
    <div className="map-row__target">{children}</div>
  </div>
);

interface MapRowsProps<Item> {
  items: readonly Item[];
  getId: (item: Item) => string;
  label?: string;
  children: (item: Item) => ReactNode;
}

/** Long lists only draw the visible rows. */
export const MapRows = <Item,>({ items, getId, label, children }: MapRowsProps<Item>) => (
  <WindowedList className="map-rows" items={items} getId={getId} label={label} renderItem={children} />
);

interface SwitchRowProps {
  label: string;
  hint: string;
  checked: boolean;
  disabled: boolean;
  onToggle: () => void;
}

export const SwitchRow = ({ label, hint, ...control }: SwitchRowProps) => (
  <div className="map-switch">
    <div className="map-row__label">
      <b>{label}</b>
      <p>{hint}</p>
    </div>
    <SettingsSwitch {...control} ariaLabel={label} />
  </div>
);

export const MapNote = ({ id, children }: { id?: string; children: ReactNode }) =>
  children ? (
    <p className="ui-field__hint" id={id}>
      {children}
    </p>
  ) : null;
