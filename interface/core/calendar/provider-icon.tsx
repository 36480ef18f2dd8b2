import type { CalendarProvider } from "@shared/integrations/calendars";

/** The providers' own colours. They are the same in every theme. */
const COLORS: Readonly<Record<CalendarProvider, { sheet: string; head: string }>> = {
  google_calendar: { sheet: "#34A853", head: "#4285F4" },
  microsoft_calendar: { sheet: "#0078D4", head: "#106EBE" },
};

interface CalendarProviderIconProps {
  provider: CalendarProvider;
  size?: number;
  className?: string;
}

export const CalendarProviderIcon = ({ provider, size = 20, className }: CalendarProviderIconProps) => (
  <svg className={className} width={size} height={size} viewBox="0 0 24 24" aria-hidden="true">
    <rect x="3" y="4" width="18" height="17" rx="2" fill={COLORS[provider].sheet} />
    <rect x="3" y="4" width="18" height="5" fill={COLORS[provider].head} />
    <rect x="7" y="12" width="4" height="3" rx="0.5" fill="#ffffff" />
    <rect x="13" y="12" width="4" height="3" rx="0.5" fill="#ffffff" />
  </svg>
);
