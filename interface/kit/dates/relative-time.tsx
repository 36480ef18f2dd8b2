import { useTick } from "../../base/use-tick";
import { Tooltip } from "../floating/tooltip";
import { formatAbsoluteDateTime, formatRelativeTime } from "./format";

const RELATIVE_TIME_TICK_MS = 60_000;

interface RelativeTimeProps {
  iso: string;
  className?: string;
}

/** "5m ago", kept up to date. The full date is in the tooltip. */
export function RelativeTime({ iso, className }: RelativeTimeProps) {
  useTick(RELATIVE_TIME_TICK_MS);
  const absolute = formatAbsoluteDateTime(iso);
  return (
    <Tooltip content={absolute}>
      <time dateTime={iso} className={className}>
        {formatRelativeTime(iso)}
      </time>
    </Tooltip>
  );
}
