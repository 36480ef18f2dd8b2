import type { ComponentProps } from "react";
import { classNames } from "../class-names";
import "./pane-resize-handle.css";

interface PaneResizeHandleProps
  extends Pick<ComponentProps<"div">, "onPointerDown" | "onPointerMove" | "onPointerUp" | "onDoubleClick"> {
  axis?: "horizontal" | "vertical";
  edge?: "start" | "end";
  ariaLabel: string;
  className?: string;
  disabled?: boolean;
}

export const PaneResizeHandle = ({
  axis = "horizontal",
  edge = "end",
  ariaLabel,
  className,
  disabled = false,
  ...handlers
}: PaneResizeHandleProps) =>
  !disabled && (
    // biome-ignore lint/a11y/useSemanticElements: an `<hr>` can't be dragged
    <div
      {...handlers}
      onPointerCancel={handlers.onPointerUp}
      role="separator"
      aria-orientation={axis === "horizontal" ? "vertical" : "horizontal"}
      aria-label={ariaLabel}
      className={classNames("pane-resize", `pane-resize--${axis}`, `pane-resize--${edge}`, className)}
    />
  );
