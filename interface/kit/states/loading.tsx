import type { ReactNode } from "react";
import { useTranslation } from "../../base/i18n";
import { type SmoothLoadingOptions, useSmoothLoading } from "../../base/use-smooth-loading";
import { classNames } from "../class-names";
import { Spinner } from "./spinner";
import "./loading.css";

interface LoadingInlineProps {
  label: string;
  size?: "sm" | "md" | "lg";
}

export const LoadingInline = ({ label, size }: LoadingInlineProps) => (
  <div className="ui-loading" role="status">
    <Spinner size={size} />
    <span>{label}</span>
  </div>
);

interface LoadingOverlayProps extends SmoothLoadingOptions {
  active: boolean;
  label?: string;
  dim?: boolean;
  className?: string;
  /** The content that is being refreshed. */
  children: ReactNode;
}

/** Keeps content visible while it is being refreshed. */
export function LoadingOverlay({ active, label, dim = true, className, children, ...timing }: LoadingOverlayProps) {
  const { t } = useTranslation();
  const shown = useSmoothLoading(active, timing);
  return (
    <div className={classNames("ui-overlay", className)} aria-busy={active}>
      <div className="ui-overlay__content" data-dimmed={active && dim}>
        {children}
      </div>
      <div className="ui-overlay__badge" data-visible={shown} aria-hidden={!shown}>
        {/* A hidden spinner would keep turning, and the window drawing, for as long as the page is open. */}
        {shown && <Spinner size="sm" label={label ?? t("Loading")} />}
      </div>
    </div>
  );
}
