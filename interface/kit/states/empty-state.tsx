import type { ReactElement, ReactNode } from "react";
import { classNames } from "../class-names";
import { RdIcon, type RdIconName } from "../rd-icon";
import { StateTitle } from "./state-title";
import "./empty-state.css";

interface EmptyStateProps {
  title: string;
  /** For a region that is labelled by the title. */
  titleId?: string;
  hint?: ReactNode;
  /** An icon of the kit, or a provider's logo. */
  icon?: RdIconName | ReactElement;
  action?: ReactNode;
  secondaryAction?: ReactNode;
  compact?: boolean;
  align?: "center" | "start";
  className?: string;
}

/** Says that there is nothing yet and what the user can do. */
export const EmptyState = (props: EmptyStateProps) => <EmptyBlock {...props} />;

/** For a page that a new user sees for the first time. */
export const IllustratedEmpty = (props: EmptyStateProps) => <EmptyBlock {...props} illustrated />;

function EmptyBlock({
  title,
  titleId,
  hint,
  icon,
  action,
  secondaryAction,
  compact = false,
  align = "center",
  className,
  illustrated = false,
}: EmptyStateProps & { illustrated?: boolean }) {
  return (
    <div
      className={classNames(
        "ui-empty",
        illustrated && "ui-empty--illustrated",
        compact && "ui-empty--compact",
        align === "start" && "ui-empty--start",
        className,
      )}
      role="status"
    >
      {icon && (
        <span className="ui-empty__tile">
          {typeof icon === "string" ? <RdIcon name={icon} size={illustrated ? "lg" : "md"} /> : icon}
        </span>
      )}
      {illustrated && icon && <Reflection />}
      <StateTitle id={titleId} title={title} />
      {hint && <p className="ui-empty__hint">{hint}</p>}
      {(action || secondaryAction) && (
        <div className="ui-empty__actions">
          {action}
          {secondaryAction}
        </div>
      )}
    </div>
  );
}

const Reflection = () => (
  <span className="ui-reflection" aria-hidden="true">
    <i />
    <i />
    <i />
  </span>
);

/** For places where a large empty state would be too much. */
export const CompactEmptyRow = ({
  title,
  hint,
  icon,
  className,
}: Pick<EmptyStateProps, "title" | "hint" | "className"> & { icon?: RdIconName }) => (
  <div className={classNames("ui-empty-row", className)} role="status">
    {icon && <RdIcon name={icon} size="sm" />}
    <div>
      {title}
      {hint && <p>{hint}</p>}
    </div>
  </div>
);
