import { use } from "react";
import { openLinkExternally } from "../../../app/links";
import { t } from "../../../base/i18n";
import { keepTypingUnlessSaved } from "../../../base/keep-typing";
import { CalendarProviderIcon } from "../../../core/calendar/provider-icon";
import { calendarProviderLabel } from "../../../core/calendar/providers";
import { RowTitleContext } from "../../../kit/rows/row-title";
import type { TaskCalendarSource } from "../../model/calendar-source";
import "./row.css";

export const calendarSourceOpenLabel = (provider: TaskCalendarSource["provider"]): string =>
  t("Open in {{provider}}", { provider: calendarProviderLabel(provider) });

interface TaskCalendarSourceButtonProps extends Pick<TaskCalendarSource, "provider"> {
  url: string | null;
  variant?: "icon" | "header";
}

/** A link to the calendar event from which the task was imported. */
export function TaskCalendarSourceButton({ provider, url, variant = "icon" }: TaskCalendarSourceButtonProps) {
  const label = calendarSourceOpenLabel(provider);
  const titleId = use(RowTitleContext);
  return (
    url && (
      <a
        className={`tm-sign tm-sign--${variant}`}
        href={url}
        target="_blank"
        rel="noopener noreferrer"
        title={label}
        aria-describedby={titleId}
        onMouseDown={keepTypingUnlessSaved}
        onClick={(event) => {
          event.preventDefault();
          event.stopPropagation();
          openLinkExternally(url);
        }}
      >
        <CalendarProviderIcon provider={provider} size={16} />
      </a>
    )
  );
}
