import { isJoinableMeetingUrl, meetingProviderLabel } from "@shared/integrations/meetings";
import { externalCalendarColor, externalEventTitle } from "../../core/calendar/events";
import { CalendarPopover } from "../../core/calendar/grid/popover";
import { OutsideLink } from "../../kit/outside-link";
import { RdIcon, type RdIconName } from "../../kit/rd-icon";
import { JoinMeetingButton } from "../../tasks/links/meetings/join-buttons";
import { resolveMeetingProvider } from "../../tasks/links/meetings/model";
import { MeetingProviderIcon } from "../../tasks/links/meetings/provider-icon";
import {
  externalEventPlainDescription,
  externalEventPopoverLink,
  type FeedEvent,
  formatExternalEventWhen,
} from "./model";
import type { ExternalCalendarFeed } from "./use-feed";

interface ExternalCalendarEventPopoverProps {
  item: FeedEvent;
  feed: Pick<ExternalCalendarFeed, "config" | "calendars">;
  anchorEl: HTMLElement;
  onClose: () => void;
}

export function ExternalCalendarEventPopover({ item, feed, ...popover }: ExternalCalendarEventPopoverProps) {
  const { event } = item;
  const calendar = feed.calendars.find(({ key }) => key === item.calendarKey);
  const showAccount = feed.calendars.some(({ connectionId }) => connectionId !== calendar?.connectionId);
  const link = externalEventPopoverLink(event.webLink, feed.config, calendar?.accountEmail);
  const { meetingUrl = "" } = event;
  const meetingProvider = resolveMeetingProvider(meetingUrl, event.meetingProvider);
  return (
    <CalendarPopover
      {...popover}
      title={externalEventTitle(event)}
      leading={<i className="ui-dot" style={{ "--dot": externalCalendarColor(calendar) }} />}
      footer={
        <>
          {isJoinableMeetingUrl(meetingUrl) && (
            <div className="cal-detail-meeting">
              <MeetingProviderIcon provider={meetingProvider} size={20} />
              <span className="clip">{meetingProviderLabel(meetingProvider)}</span>
              <JoinMeetingButton url={meetingUrl} provider={meetingProvider} />
            </div>
          )}
          <div className="cal-detail-link">
            <OutsideLink href={link.href}>
              {link.label}
              <RdIcon name="arrowright" size="sm" />
            </OutsideLink>
          </div>
        </>
      }
    >
      <DetailRow icon="clock" text={formatExternalEventWhen(event)} />
      <DetailRow
        icon="calendar"
        text={calendar && (showAccount ? `${calendar.name} · ${calendar.accountEmail}` : calendar.name)}
      />
      <DetailRow icon="pin" text={event.location?.trim()} />
      <DetailRow icon="note" text={externalEventPlainDescription(event.description)} />
    </CalendarPopover>
  );
}

const DetailRow = ({ icon, text }: { icon: RdIconName; text: string | null | undefined }) =>
  text && (
    <div className="cal-detail">
      <RdIcon name={icon} size="sm" />
      <p>{text}</p>
    </div>
  );
