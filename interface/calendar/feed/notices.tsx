import { english } from "@shared/i18n/msg";
import { useTranslation } from "../../base/i18n";
import { useNavigateWithSettingsReturn } from "../../core/settings/use-navigate-with-settings-return";
import { CALENDAR_SETTINGS_HREF } from "../../integrations/calendars/connections";
import { Banner } from "../../kit/banner";
import { Button } from "../../kit/button";
import { EmptyState } from "../../kit/states/empty-state";
import type { ExternalCalendarFeed, FeedKind } from "./use-feed";

type EmptyKind = Exclude<FeedKind, "loading" | "ready">;

/** Shown instead of the calendar. Says why it is empty and what the user can do. */
export function ExternalCalendarEmpty({ kind, feed }: { kind: EmptyKind; feed: ExternalCalendarFeed }) {
  const { t } = useTranslation();
  const navigate = useNavigateWithSettingsReturn();
  const openSettings = () => navigate(CALENDAR_SETTINGS_HREF);
  const { name, accountBrand } = feed.config;
  const copies: Record<EmptyKind, { title: string; hint: string; actionLabel: string; action: () => void }> = {
    connect: {
      title: `See your ${name} here`,
      hint: `Connect a ${accountBrand} account in Settings to show its events beside your tasks.`,
      actionLabel: `Connect ${name}`,
      action: openSettings,
    },
    reconnect: {
      title: `Reconnect ${name}`,
      hint: `Tarnivex lost access to your ${accountBrand} account. Reconnect it in Settings to see your events.`,
      actionLabel: "Reconnect in Settings",
      action: openSettings,
    },
    "no-calendars": {
      title: "No calendars selected",
      hint: `Choose which ${name} calendars to show in Settings.`,
      actionLabel: "Choose calendars",
      action: openSettings,
    },
    "all-hidden": {
      title: "All calendars are hidden",
      hint: t("Turn calendars back on from the options menu, or show them all."),
      actionLabel: "Show all calendars",
      action: feed.showAll,
    },
    error: {
      title: `${name} didn't load`,
      hint: feed.error || "Check your connection, then try again.",
      actionLabel: "Try again",
      action: feed.retry,
    },
  };
  const { title, hint, actionLabel, action } = copies[kind];
  return (
    <EmptyState
      icon="calendar"
      title={title}
      hint={hint}
      action={
        <Button size="sm" variant={kind === "error" ? "secondary" : "primary"} onClick={() => action()}>
          {actionLabel}
        </Button>
      }
    />
  );
}

/** Shown above the events while some accounts need to be connected again. */
export function ReconnectBanner({ feed: { reauth, config, kind } }: { feed: ExternalCalendarFeed }) {
  const { t } = useTranslation();
  const navigate = useNavigateWithSettingsReturn();
  const [first] = reauth;
  return (
    first &&
    kind !== "reconnect" && (
      <Banner variant="warning">
        {reauth.length === 1
          ? english(`Reconnect ${first.accountEmail} in Settings to see its events here.`)
          : english(
              `Reconnect ${reauth.length} ${config.accountBrand} accounts in Settings to see their events here.`,
            )}{" "}
        <button type="button" className="app-link" onClick={() => navigate(CALENDAR_SETTINGS_HREF)}>
          {t("Open Settings")}
        </button>
      </Banner>
    )
  );
}
