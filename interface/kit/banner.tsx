import type { ReactNode } from "react";
import { classNames } from "./class-names";
import "./banner.css";

interface BannerProps {
  variant?: "info" | "warning";
  icon?: ReactNode;
  title?: string;
  action?: ReactNode;
  className?: string;
  children: ReactNode;
}

export const Banner = ({ variant = "info", icon, title, action, className, children }: BannerProps) => (
  <div className={classNames("ui-banner", `ui-banner--${variant}`, className)} role="status" aria-live="polite">
    {icon}
    <div>
      {title && <b>{title} </b>}
      {children}
    </div>
    {action && <div className="ui-banner__action">{action}</div>}
  </div>
);
