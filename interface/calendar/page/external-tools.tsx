import { groupBy } from "@shared/common/group-by";
import { openLinkExternally } from "../../app/links";
import { useTranslation } from "../../base/i18n";
import { externalCalendarColor } from "../../core/calendar/events";
import { type ExternalCalendarProvider, externalCalendarWebUrl } from "../../core/calendar/providers";
import { useNavigateWithSettingsReturn } from "../../core/settings/use-navigate-with-settings-return";
import { CALENDAR_SETTINGS_HREF } from "../../integrations/calendars/connections";
import { IconButton } from "../../kit/icon-button";
import { MenuItem, MenuSeparator } from "../../kit/menus/menu-item";
import { RdMenuPanel } from "../../kit/menus/rd-menu-panel";
import { useRdMenu } from "../../kit/menus/use-rd-menu";
import { RdIcon } from "../../kit/rd-icon";
import { PanelButton } from "../../tasks/page/option-rows";
import { useHiddenExternalCalendars } from "../feed/hidden-calendars";
import type { FeedCalendar } from "../feed/model";
import { requestExternalCalendarFeedRefresh } from "../feed/resources";
import { useExternalCalendarList } from "../feed/use-feed";

const MENU_MAX_HEIGHT = 480;
const MENU_WIDTH = 260;

export function ExternalCalendarTools({ provider }: { provider: ExternalCalendarProvider }) {
  const { t } = useTranslation();
  const { config, connections, calendars } = useExternalCalendarList(provider);
  const navigate = useNavigateWithSettingsReturn();
  const menu = useRdMenu();
  const openLabel = t("Open {{name}} in browser", { name: config.name });
  const menuLabel = `${config.name} options`;
  return (
    <>
      <PanelButton
        icon="globe"
        label={t("Open in browser")}
        title={openLabel}
        onClick={() => openLinkExternally(externalCalendarWebUrl(provider, connections[0]?.accountEmail))}
      />
      <div ref={menu.rootRef}>
        <IconButton icon="more" label={menuLabel} title size="md" {...menu.triggerProps} />
      </div>
      <RdMenuPanel menu={menu} label={menuLabel} width={MENU_WIDTH} maxHeight={MENU_MAX_HEIGHT}>
        <MenuItem icon={<RdIcon name="repeat" size="sm" />} onClick={menu.closeAnd(requestExternalCalendarFeedRefresh)}>
          {t("Refresh")}
        </MenuItem>
        <MenuItem
          icon={<RdIcon name="settings" size="sm" />}
          onClick={menu.closeAnd(() => navigate(CALENDAR_SETTINGS_HREF))}
        >
          {t("Manage calendars")}
        </MenuItem>
        {calendars.length > 1 && <CalendarChecklist provider={provider} calendars={calendars} />}
      </RdMenuPanel>
    </>
  );
}

/** The menu stays open, so that several calendars can be switched. */
function CalendarChecklist({
  provider,
  calendars,
}: {
  provider: ExternalCalendarProvider;
  calendars: readonly FeedCalendar[];
}) {
  const { t } = useTranslation();
  const { hidden, toggle } = useHiddenExternalCalendars(provider);
  const accounts = groupBy(calendars, ({ connectionId }) => connectionId);
  return (
    <>
      <MenuSeparator />
      {[...accounts].map(([connectionId, group]) => {
        const label = accounts.size > 1 ? group[0]?.accountEmail : t("Calendars");
        return (
          // biome-ignore lint/a11y/useSemanticElements: a menu can't contain a fieldset
          <div key={connectionId} role="group" aria-label={label}>
            <div className="ui-menu__head clip" aria-hidden="true">
              {label}
            </div>
            {group.map((calendar) => (
              <MenuItem
                key={calendar.key}
                role="menuitemcheckbox"
                checked={!hidden.includes(calendar.key)}
                icon={<i className="ui-dot" style={{ "--dot": externalCalendarColor(calendar) }} />}
                onClick={() => toggle(calendar.key)}
              >
                {calendar.name}
              </MenuItem>
            ))}
          </div>
        );
      })}
    </>
  );
}
