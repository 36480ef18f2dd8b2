import type { CalendarEvent } from "@shared/integrations/calendars";
import { isJoinableMeetingUrl, meetingProviderLabel } from "@shared/integrations/meetings";
import { type ReactNode, useId } from "react";
import { useTranslation } from "../../base/i18n";
import { externalEventSpan, externalEventTitle } from "../../core/calendar/events";
import { Chip } from "../../kit/chip";
import { classNames } from "../../kit/class-names";
import { formatDayKeyDisplay, formatTimeOfDay } from "../../kit/dates/format";
import { Checkbox } from "../../kit/fields/checkbox";
import { RdIcon } from "../../kit/rd-icon";
import { RdGroupHeader } from "../../kit/rows/rd-row";
import { RdListSkeleton } from "../../kit/rows/row-skeletons";
import { EmptyState } from "../../kit/states/empty-state";
import { SkeletonRegion } from "../../kit/states/skeleton";
import { resolveMeetingProvider } from "../links/meetings/model";
import { MeetingIndicator } from "../views/row/task-marks";
import type { CalendarImport } from "./use-import";

const SKELETON_ROWS = 3;

interface CalendarsSectionProps {
  model: CalendarImport;
  accountLabel: string;
  action: ReactNode;
}

export function CalendarsSection({ model, accountLabel, action }: CalendarsSectionProps) {
  const { t } = useTranslation();
  const group = useId();
  const { items, isLoading } = model.calendars;
  return (
    <section>
      <RdGroupHeader label={t("Calendars")} actions={action} />
      {isLoading && (
        <SkeletonRegion label={t("Loading calendars for {{accountLabel}}", { accountLabel })}>
          <RdListSkeleton rows={SKELETON_ROWS} />
        </SkeletonRegion>
      )}
      {!isLoading && items.length === 0 && (
        <EmptyState
          compact
          title={t("No calendars selected")}
          hint={t("Choose calendars for this account in Settings → Integrations → Calendars.")}
        />
      )}
      {items.length > 0 && (
        <div role="radiogroup" aria-label={t("Calendars")}>
          {items.map(({ externalId, name, primary }) => (
            <label
              key={externalId}
              className={classNames("rd-row", externalId === model.calendarId && "rd-row--selected")}
            >
              <input
                type="radio"
                name={group}
                checked={externalId === model.calendarId}
                onChange={() => model.selectCalendar(externalId)}
              />
              <RdIcon name="calendar" size="sm" className="muted" />
              <span className="clip">{name}</span>
              {primary && <Chip variant="status">{t("Primary")}</Chip>}
            </label>
          ))}
        </div>
      )}
    </section>
  );
}

export function EventsSection({ model }: { model: CalendarImport }) {
  const { t } = useTranslation();
  const { items } = model.events;
  const isLoading = model.events.isLoading || model.calendars.isLoading;
  const { ticked } = model;
  const count = items.length > 0 ? `${ticked.length} of ${items.length} selected` : t("No events in this range");
  return (
    <section>
      <RdGroupHeader
        label={t("Events")}
        actions={!isLoading && <span className="calendar-import__count">{count}</span>}
      />
      {isLoading && (
        <SkeletonRegion label={t("Loading events")}>
          <RdListSkeleton rows={SKELETON_ROWS} lead="square" sub />
        </SkeletonRegion>
      )}
      {!isLoading && items.length === 0 && (
        <EmptyState
          compact
          title={t("No events in this range")}
          hint={t("Try another calendar or move to a different period on the task calendar.")}
        />
      )}
      {items.length > 0 && (
        <Checkbox
          className="rd-row"
          label={t("Select all events")}
          checked={ticked.length === items.length}
          onChange={model.toggleSelectAll}
        />
      )}
      {items.map((event) => (
        <Checkbox
          key={event.externalId}
          className="rd-row calendar-import__event"
          aria-label={externalEventTitle(event)}
          checked={ticked.includes(event)}
          onChange={() => model.toggleEvent(event)}
        >
          <EventText event={event} />
        </Checkbox>
      ))}
    </section>
  );
}

function EventText({ event }: { event: CalendarEvent }) {
  const { meetingUrl = "", meetingProvider, allDay, startDate } = event;
  const day = formatDayKeyDisplay(externalEventSpan(event).startKey);
  return (
    <>
      <span className="rd-row__title">
        <span>{externalEventTitle(event)}</span>
        <small>{allDay ? day : `${day}, ${formatTimeOfDay(new Date(startDate))}`}</small>
      </span>
      {isJoinableMeetingUrl(meetingUrl) && (
        <MeetingIndicator
          summary={{ count: 1, label: meetingProviderLabel(resolveMeetingProvider(meetingUrl, meetingProvider)) }}
        />
      )}
    </>
  );
}
