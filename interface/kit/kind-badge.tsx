import { classNames } from "./class-names";
import { RdIcon, type RdIconName } from "./rd-icon";
import "./kind-badge.css";

export interface KindBadgeProps {
  icon: RdIconName;
  tone?: "accent" | "info" | "success" | "warning";
  size?: "sm" | "md";
}

/** The round icon of a notification or an event. Decorative: the text beside it says the same. */
export const KindBadge = ({ icon, tone, size = "md" }: KindBadgeProps) => (
  <span
    className={classNames("kind-badge", size === "sm" && "kind-badge--sm", tone && `kind-badge--${tone}`)}
    aria-hidden="true"
  >
    <RdIcon name={icon} size="sm" />
  </span>
);
