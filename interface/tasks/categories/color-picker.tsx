import { useEffect, useRef, useState } from "react";
import { useTranslation } from "../../base/i18n";
import { Button } from "../../kit/button";
import { normalizeHexColor } from "../../kit/colors/color";
import { HexColorField } from "../../kit/colors/hex-color-field";
import { ComposeChipPopover } from "../../kit/floating/compose-chip-popover";
import { RdIcon } from "../../kit/rd-icon";
import "../../kit/colors/color-choice-picker.css";
import type { TaskCategoryOption } from "./use-task-categories";

export const TASK_CATEGORY_COLOR_PRESETS = [
  "#0d9488",
  "#2563eb",
  "#9333ea",
  "#7c3aed",
  "#5865F2",
  "#e11d48",
  "#ea580c",
  "#d97706",
  "#16a34a",
  "#64748b",
] as const;
export const DEFAULT_TASK_CATEGORY_COLOR = TASK_CATEGORY_COLOR_PRESETS[0];

const POPOVER_MAX_HEIGHT = 240;

/** Returns "#" and six digits, without changing upper and lower case. */
export const normalizeTaskCategoryColor = (text: string): string | null =>
  normalizeHexColor(text) && `#${text.trim().replace("#", "")}`;

interface ColorDotProps {
  category: TaskCategoryOption;
  /** Never rejects. */
  onCommit: (color: string) => Promise<unknown>;
}

/** Shows the selected colour, and saves it once when the popover closes. */
export function CategoriesManagerColorDot({ category, onCommit }: ColorDotProps) {
  const { t } = useTranslation();
  const dotRef = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState(false);
  const [pending, setPending] = useState<string | null>(null);
  const name = t("Color for {{name}}", { name: category.name });
  const shown = pending ?? category.color;

  async function finish(color = shown) {
    setOpen(false);
    if (color !== category.color) {
      await onCommit(color);
    }
    setPending((current) => (current === color ? null : current));
  }

  return (
    <>
      <Button
        ref={dotRef}
        variant="ghost"
        size="sm"
        className="ui-btn--icon"
        aria-label={name}
        aria-haspopup="dialog"
        aria-expanded={open}
        onClick={() => (open ? void finish() : setOpen(true))}
      >
        <i className="category-row__dot" style={{ "--dot": shown }} />
      </Button>
      <ComposeChipPopover open={open} anchorRef={dotRef} onDismiss={() => void finish()} maxHeight={POPOVER_MAX_HEIGHT}>
        <div role="dialog" aria-label={name}>
          <CategoryColorPicker
            value={shown}
            onChange={setPending}
            onDone={(color) => {
              void finish(color);
              dotRef.current?.focus();
            }}
          />
        </div>
      </ComposeChipPopover>
    </>
  );
}

interface CategoryColorPickerProps {
  value: string;
  onChange: (color: string) => void;
  /** Called after `onChange`, when the selection is final. */
  onDone: (color: string) => void;
}

export function CategoryColorPicker({ value, onChange, onDone }: CategoryColorPickerProps) {
  const { t } = useTranslation();
  const currentRef = useRef<HTMLButtonElement>(null);
  const [typed, setTyped] = useState<string | null>(null);
  const [invalid, setInvalid] = useState(false);
  const text = typed ?? value;
  useEffect(() => currentRef.current?.focus(), []);

  function report(color: string) {
    setTyped(null);
    setInvalid(false);
    onChange(color);
  }
  function choose(color: string | null) {
    if (color === null) {
      setInvalid(true);
    } else {
      report(color);
      onDone(color);
    }
  }
  const apply = () => choose(normalizeTaskCategoryColor(text));

  return (
    <div className="ui-colors category-colors">
      <fieldset className="ui-colors__presets" aria-label={t("Category color")}>
        {TASK_CATEGORY_COLOR_PRESETS.map((preset) => (
          <button
            key={preset}
            ref={preset === value ? currentRef : undefined}
            type="button"
            className="ui-colors__preset"
            style={{ "--dot": preset }}
            aria-label={preset}
            aria-pressed={preset === value}
            onClick={() => choose(preset)}
          >
            {preset === value && <RdIcon name="check" size="sm" />}
          </button>
        ))}
      </fieldset>
      <HexColorField
        label={t("Custom color")}
        placeholder="#2563eb"
        text={text}
        color={normalizeHexColor(text) ?? DEFAULT_TASK_CATEGORY_COLOR}
        error={invalid ? t("Enter a valid hex color like #2563eb.") : undefined}
        onType={setTyped}
        onPick={report}
        onKeyDown={(event) => {
          if (event.key === "Enter") {
            event.preventDefault();
            apply();
          }
        }}
      >
        <Button onClick={apply}>{t("Apply")}</Button>
      </HexColorField>
    </div>
  );
}
