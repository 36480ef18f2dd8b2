/*
 * Words a suspension for the sign-in screen: fixed texts from its details, and a countdown that
 * changes as time passes. The countdown function is pure apart from its default clock, and the
 * hook around it supplies the regular re-render.
 */
import type { AccountSuspension } from "@shared/account/sign-in";
import { DAY_MS, HOUR_MS, MINUTE_MS } from "@shared/common/durations";
import { msg } from "@shared/i18n/msg";
import { t } from "../base/i18n";
import { useTick } from "../base/use-tick";
import { formatAbsoluteDateTime } from "../kit/dates/format";

/**
 * Kept out of the list below because it is the fallback for less than an hour, however little is
 * left.
 */
const MINUTES = { ms: MINUTE_MS, one: msg("1 minute remaining"), many: msg("{{count}} minutes remaining") };
/**
 * The largest unit must come first, because the search takes the first one that fits.
 */
const LONGER_UNITS = [
  { ms: DAY_MS, one: msg("1 day remaining"), many: msg("{{count}} days remaining") },
  { ms: HOUR_MS, one: msg("1 hour remaining"), many: msg("{{count}} hours remaining") },
];

/** The remaining time in its largest unit. Null once the suspension has ended. */
export function formatSuspensionCountdown(untilIso: string, nowMs = Date.now()): string | null {
  const leftMs = Date.parse(untilIso) - nowMs;
  // Written as a negation so that the NaN of an unreadable date also ends here.
  if (!(leftMs > 0)) {
    return null;
  }
  const { ms, one, many } = LONGER_UNITS.find((unit) => leftMs >= unit.ms) ?? MINUTES;
  const count = Math.floor(leftMs / ms);
  // A count of 0 takes the singular as well: 59 seconds hold no whole minute but show "1 minute
  // remaining".
  return count > 1 ? t(many, { count }) : t(one);
}

export function useSuspensionCountdown(until: string | null | undefined): string | null {
  // Called before `until` is checked, because a hook has to run on every render.
  useTick(MINUTE_MS, Boolean(until));
  return until ? formatSuspensionCountdown(until) : null;
}

/** `details` is null if the service gave none. */
export function buildAccountSuspensionScreenCopy(details: AccountSuspension | null) {
  if (!details) {
    return {
      introMessage: t("Sign-in is unavailable for this account."),
      reason: null,
      durationLabel: null,
      suspendedAtLabel: null,
    };
  }
  const { suspendedAt, suspendedUntil } = details;
  // A reason of nothing but spaces becomes null, which drops its row and selects the introduction
  // that doesn't refer to it.
  const reason = details.reason?.trim() || null;
  return {
    introMessage: reason
      ? t("Your access was restricted for the reason below.")
      : t("Sign-in is unavailable until the suspension is lifted."),
    reason,
    durationLabel:
      suspendedUntil === null
        ? t("This suspension has no scheduled end date.")
        : t("Suspension ends {{date}}", { date: formatAbsoluteDateTime(suspendedUntil) }),
    suspendedAtLabel: t("Suspended {{date}}", { date: formatAbsoluteDateTime(suspendedAt) }),
  };
}
