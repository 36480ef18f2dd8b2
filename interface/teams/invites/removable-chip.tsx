import type { ReactNode } from "react";
import { useTranslation } from "../../base/i18n";
import { Chip } from "../../kit/chip";
import { RdIcon } from "../../kit/rd-icon";
import "./removable-chip.css";

interface RemovableChipProps {
  label: string;
  icon?: ReactNode;
  disabled: boolean;
  onRemove: () => void;
}

/** Use it in a list with the class `removable-chips`. */
export function RemovableChip({ label, icon, disabled, onRemove }: RemovableChipProps) {
  const { t } = useTranslation();
  return (
    <li>
      <Chip icon={icon}>
        <span className="clip">{label}</span>
        <button type="button" aria-label={t("Remove {{label}}", { label })} disabled={disabled} onClick={onRemove}>
          <RdIcon name="x" size="sm" />
        </button>
      </Chip>
    </li>
  );
}
