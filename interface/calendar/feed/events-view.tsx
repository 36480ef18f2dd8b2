import { useState } from "react";
import { useTranslation } from "../../base/i18n";
import { SKELETON_LOADING_OPTIONS } from "../../base/use-smooth-loading";
import type { CalendarMode } from "../../core/calendar/address";
import { externalCalendarColor, externalEventTitle } from "../../core/calendar/events";
import { CalendarChip } from "../../core/calendar/grid/chip";
import { agendaHours, formatCalendarDayLabel } from "../../core/calendar/grid/days";
import { CalendarEntryList, CalendarGrid } from "../../core/calendar/grid/entries";
import { CalendarAgendaFrame } from "../../core/calendar/grid/frame";
import { CalendarPopover } from "../../core/calendar/grid/popover";
import { TasksCalendarSkeleton } from "../../core/calendar/grid/skeleton";
import type { ExternalCalendarProvider } from "../../core/calendar/providers";
import { useVisibleCalendarRange } from "../../core/calendar/use-visible-range";
import { dayKeyFromDate } from "../../kit/dates/days";
import { AsyncContent } from "../../kit/states/async-content";
import { CompactEmptyRow } from "../../kit/states/empty-state";
import { JoinMeetingIconButton } from "../../tasks/links/meetings/join-buttons";
import { ExternalCalendarEventPopover } from "./event-popover";
import { bucketExternalEventsByHour, externalEventChipTime, type FeedCalendar, type FeedEvent } from "./model";
import { ExternalCalendarEmpty, ReconnectBanner } from "./notices";
import { type ExternalCalendarFeed, useExternalCalendarFeed } from "./use-feed";
import "./events-view.css";

interface Period {
  mode: CalendarMode;
  anchor: Date;
  onAnchorChange: (anchor: Date) => void;
}

/** Shows the events of a provider's accounts. They can't be edited. */
export function ExternalCalendarEventsView({ provider, ...period }: Period & { provider: ExternalCalendarProvider }) {
  const { t } = useTranslation();
  const { mode, anchor } = period;
  const range = useVisibleCalendarRange(mode, anchor);
  const feed = useExternalCalendarFeed(provider, range);
  const { kind, config } = feed;
  return (
    <section className="cal-feed" aria-label={config.name}>
      <ReconnectBanner feed={feed} />
      <AsyncContent
        {...SKELETON_LOADING_OPTIONS}
        loading={kind === "loading"}
        fallback={<TasksCalendarSkeleton mode={mode} anchor={anchor} />}
        label={t("Loading {{name}}", { name: config.name })}
      >
        {kind === "ready" || kind === "loading" ? (
          // A `key`, so that another period starts at its top and closes the popover.
          <ExternalCalendarBody key={range.timeMin + range.timeMax} {...period} feed={feed} />
        ) : (
          <ExternalCalendarEmpty kind={kind} feed={feed} />
        )}
      </AsyncContent>
    </section>
  );
}

type OpenPopover = { anchorEl: HTMLElement } & ({ item: FeedEvent } | { dateKey: string });

function ExternalCalendarBody({ mode, anchor, onAnchorChange, feed }: Period & { feed: ExternalCalendarFeed }) {
  const { t } = useTranslation();
  const [popover, setPopover] = useState<OpenPopover | null>(null);
  const close = () => setPopover(null);
  const eventsOn = (dateKey: string) => feed.eventsByDay.get(dateKey) ?? [];

  /**
   * A click on an event in a day's popover closes that popover. So the event's own popover is attached to the same
   * element.
   */
  const renderChip = (item: FeedEvent, dateKey: string, hangFrom?: HTMLElement) => (
    <ExternalCalendarEventChip
      item={item}
      dateKey={dateKey}
      calendar={feed.calendars.find(({ key }) => key === item.calendarKey)}
      onOpen={(chip) => setPopover({ item, anchorEl: hangFrom ?? chip })}
    />
  );
  const renderList = (items: readonly FeedEvent[] | undefined, dateKey: string, hangFrom?: HTMLElement) => (
    <CalendarEntryList items={items} renderItem={(item) => renderChip(item, dateKey, hangFrom)} />
  );

  function renderAgenda(dateKey: string) {
    const allDay = eventsOn(dateKey).filter(({ event }) => event.allDay);
    const byHour = bucketExternalEventsByHour(eventsOn(dateKey), dateKey);
    return (
      <CalendarAgendaFrame
        allDay={
          allDay.length > 0
            ? { role: "group", "aria-label": t("All-day events"), children: renderList(allDay, dateKey) }
            : undefined
        }
        hours={agendaHours([...byHour.keys()])}
        placeOf={(hour) => ({ children: renderList(byHour.get(hour), dateKey) })}
      />
    );
  }

  return (
    <>
      {mode === "day" ? (
        renderAgenda(dayKeyFromDate(anchor))
      ) : (
        <CalendarGrid
          mode={mode}
          anchor={anchor}
          onAnchorChange={onAnchorChange}
          itemsOn={eventsOn}
          renderChip={renderChip}
          nameDayButton={(day) => `${day}, show all events`}
          onOpenDay={(dateKey, anchorEl) => setPopover({ dateKey, anchorEl })}
        />
      )}
      {popover && "item" in popover && <ExternalCalendarEventPopover {...popover} feed={feed} onClose={close} />}
      {popover && "dateKey" in popover && (
        <CalendarPopover anchorEl={popover.anchorEl} title={formatCalendarDayLabel(popover.dateKey)} onClose={close}>
          {eventsOn(popover.dateKey).length === 0 && (
            <CompactEmptyRow
              title={t("No events this day")}
              hint={t("Events from your selected calendars show up here.")}
            />
          )}
          {renderList(eventsOn(popover.dateKey), popover.dateKey, popover.anchorEl)}
        </CalendarPopover>
      )}
    </>
  );
}

interface ExternalCalendarEventChipProps {
  item: FeedEvent;
  dateKey: string;
  calendar: FeedCalendar | undefined;
  onOpen: (chip: HTMLElement) => void;
}

function ExternalCalendarEventChip({ item: { event }, dateKey, calendar, onOpen }: ExternalCalendarEventChipProps) {
  const [time, text] = [externalEventChipTime(event, dateKey), externalEventTitle(event)];
  const label = [time, text, calendar?.name].filter(Boolean).join(" · ");
  return (
    <CalendarChip
      {...{ time, text, label, onOpen }}
      title={label}
      color={externalCalendarColor(calendar)}
      mark={event.allDay ? "all-day" : undefined}
      opensDialog
    >
      {event.meetingUrl && <JoinMeetingIconButton url={event.meetingUrl} provider={event.meetingProvider} />}
    </CalendarChip>
  );
}
