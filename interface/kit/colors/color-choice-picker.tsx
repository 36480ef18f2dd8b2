import { useId, useRef, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { Chip } from "../chip";
import { ComposeChipPopover } from "../floating/compose-chip-popover";
import { RdIcon } from "../rd-icon";
import { normalizeHexColor } from "./color";
import { HexColorField } from "./hex-color-field";
import "./color-choice-picker.css";

const COLOR_CHOICE_PALETTE = [
  { color: "#dc2626", name: "Red" },
  { color: "#ea580c", name: "Orange" },
  { color: "#ca8a04", name: "Gold" },
  { color: "#16a34a", name: "Green" },
  { color: "#0d9488", name: "Teal" },
  { color: "#2563eb", name: "Blue" },
  { color: "#7c3aed", name: "Violet" },
  { color: "#db2777", name: "Pink" },
  { color: "#92400e", name: "Brown" },
  { color: "#64748b", name: "Slate" },
];
const PANEL_MAX_HEIGHT = 260;

const findPaletteColor = (color: string) => COLOR_CHOICE_PALETTE.find((preset) => preset.color === color.toLowerCase());

/** Null if the text isn't a colour. */
export const colorChoiceLabel = (color: string): string | null =>
  findPaletteColor(color)?.name ?? normalizeHexColor(color)?.toUpperCase() ?? null;

interface ColorChoicePickerProps {
  value: string;
  onChange: (color: string) => void;
  ariaLabel?: string;
}

export function ColorChoicePicker({ value, onChange, ariaLabel }: ColorChoicePickerProps) {
  const { t } = useTranslation();
  const chipRef = useRef<HTMLButtonElement>(null);
  const panelId = useId();
  const [open, setOpen] = useState(false);
  const name = ariaLabel ?? t("Color");
  const label = colorChoiceLabel(value) ?? t("Color");
  const closeAndFocus = () => {
    setOpen(false);
    chipRef.current?.focus();
  };
  return (
    <>
      <Chip
        ref={chipRef}
        as="button"
        variant="filter"
        icon={<i className="ui-dot" style={{ "--dot": value }} />}
        aria-label={`${name}: ${label}`}
        aria-haspopup="dialog"
        aria-expanded={open}
        aria-controls={open ? panelId : undefined}
        onClick={() => setOpen(!open)}
      >
        {label}
      </Chip>
      <ComposeChipPopover open={open} anchorRef={chipRef} onDismiss={() => setOpen(false)} maxHeight={PANEL_MAX_HEIGHT}>
        <div className="ui-colors" id={panelId} role="dialog" aria-label={name}>
          <div className="ui-colors__presets" role="listbox" aria-label={t("Preset colors")}>
            {COLOR_CHOICE_PALETTE.map((preset) => {
              const selected = preset === findPaletteColor(value);
              return (
                <button
                  key={preset.color}
                  type="button"
                  className="ui-colors__preset"
                  style={{ "--dot": preset.color }}
                  role="option"
                  aria-selected={selected}
                  title={preset.name}
                  onClick={() => {
                    onChange(preset.color);
                    closeAndFocus();
                  }}
                >
                  {selected && <RdIcon name="check" size="sm" />}
                </button>
              );
            })}
          </div>
          <ColorChoiceCustomField value={value} onChange={onChange} onDone={closeAndFocus} />
        </div>
      </ComposeChipPopover>
    </>
  );
}

interface ColorChoiceCustomFieldProps extends Pick<ColorChoicePickerProps, "value" | "onChange"> {
  onDone: () => void;
}

/** Applies the colour while typing, as soon as the text is a valid one. */
function ColorChoiceCustomField({ value, onChange, onDone }: ColorChoiceCustomFieldProps) {
  const { t } = useTranslation();
  const [text, setText] = useState(value.toUpperCase());
  const color = normalizeHexColor(text);
  const invalid = text.trim() !== "" && !color;
  const enter = (entered: string) => {
    setText(entered);
    const normalized = normalizeHexColor(entered);
    if (normalized) {
      onChange(normalized);
    }
  };
  return (
    <HexColorField
      label={t("Custom")}
      placeholder="#RRGGBB"
      text={text}
      color={normalizeHexColor(value) ?? "#000000"}
      error={invalid ? t("Use a 6-digit hex like #2563EB.") : undefined}
      onType={enter}
      onPick={(picked) => enter(picked.toUpperCase())}
      onKeyDown={(event) => {
        if (event.key === "Enter" && color) {
          event.preventDefault();
          onDone();
        }
      }}
    />
  );
}
