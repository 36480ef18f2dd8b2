import { msg } from "@shared/i18n/msg";
import { type KeyboardEvent, use } from "react";
import { t } from "../../base/i18n";
import { RowTitleContext } from "../rows/row-title";

interface SortableGripHandleProps {
  label?: string;
  /** Moves the row with this id up (-1) or down (1). */
  onMove?: (id: string, step: -1 | 1) => void;
}

const STEPS: Readonly<Record<string, -1 | 1>> = { ArrowUp: -1, ArrowDown: 1 };

export const resolveSortableKeyboardStep = (key: string): -1 | 1 | undefined => STEPS[key];

/** The handle by which a row is dragged, or moved with the arrow keys. */
export function SortableGripHandle({ label = msg("Reorder"), onMove }: SortableGripHandleProps) {
  const move = (event: KeyboardEvent<HTMLElement>) => {
    const step = resolveSortableKeyboardStep(event.key);
    if (step) {
      event.preventDefault();
      event.stopPropagation();
      onMove?.(event.currentTarget.closest<HTMLElement>("[data-sortable-id]")?.dataset.sortableId ?? "", step);
    }
  };
  return (
    <button
      type="button"
      className="sortable-grip row-mark"
      aria-label={onMove ? t("{{label}}: drag, or press up and down arrows", { label: t(label) }) : t(label)}
      aria-describedby={use(RowTitleContext)}
      aria-keyshortcuts="ArrowUp ArrowDown"
      onPointerDown={(event) => event.stopPropagation()}
      onClick={(event) => event.stopPropagation()}
      onKeyDown={move}
    />
  );
}
