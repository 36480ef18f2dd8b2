import type { ComponentProps, ReactNode } from "react";
import { classNames } from "../../../kit/class-names";
import { RdIcon } from "../../../kit/rd-icon";
import "./entries.css";

interface CalendarChipProps extends ComponentProps<"div"> {
  color: string;
  time: string | null;
  text: string;
  /** The chip's name for screen readers, if time and title aren't enough. */
  label?: string;
  mark?: "done" | "overdue" | "all-day" | undefined;
  opensDialog?: boolean;
  /** The task that the chip opens. */
  taskId?: string;
  onOpen: (button: HTMLElement) => void;
  /** Shown at the end of the chip. */
  children?: ReactNode;
}

export function CalendarChip(props: CalendarChipProps) {
  const { color, time, text, label, mark, opensDialog, taskId, onOpen, className, children, ...chip } = props;
  return (
    <div
      {...chip}
      className={classNames("cal-event", mark && `cal-event--${mark}`, className)}
      style={{ "--chip-color": color }}
    >
      {mark === "done" ? <RdIcon name="checkcircle" size="sm" /> : <i className="ui-dot" />}
      <button
        type="button"
        className="cal-event__open"
        data-opens={taskId ?? true}
        aria-label={label}
        aria-haspopup={opensDialog && "dialog"}
        onClick={({ currentTarget }) => onOpen(currentTarget)}
      >
        <span className="cal-event__text">
          {time && (
            <span className="cal-event__time">
              {/* Otherwise, its "AM" would decide on which side the title begins. */}
              <bdi>{time}</bdi>{" "}
            </span>
          )}
          <span className="cal-event__title">{text}</span>
        </span>
      </button>
      {children}
    </div>
  );
}
