import type { MouseEvent } from "react";
import { useTranslation } from "../../base/i18n";
import { Button, type ButtonVariant } from "../button";
import { classNames } from "../class-names";
import "./bulk-action-bar.css";

export interface BulkAction {
  id: string;
  label: string;
  onClick: (event: MouseEvent<HTMLButtonElement>) => void;
  variant?: ButtonVariant;
  tone?: "caution" | "destructive";
  loading?: boolean;
  loadingLabel?: string;
  disabled?: boolean;
}

interface BulkActionBarProps {
  count: number;
  actions: readonly BulkAction[];
  onClear: () => void;
  className?: string;
  ariaLabel?: string;
}

/** The actions for all selected items of a list. */
export function BulkActionBar({ count, actions, onClear, className, ariaLabel }: BulkActionBarProps) {
  const { t } = useTranslation();
  if (count <= 0) {
    return null;
  }
  return (
    <div className={classNames("ui-bulk", className)} {...(ariaLabel && { role: "toolbar", "aria-label": ariaLabel })}>
      <span>{t("{{count}} selected", { count })}</span>
      {actions.map(({ id, label, variant = "ghost", tone, ...button }) => (
        <Button key={id} {...button} variant={variant} size="sm" className={tone && `ui-btn--tone-${tone}`}>
          {label}
        </Button>
      ))}
      <Button variant="ghost" size="sm" onClick={onClear}>
        {t("Clear", { context: "selection" })}
      </Button>
    </div>
  );
}
