import { useEffect, useState } from "react";
import { Tooltip } from "../floating/tooltip";
import { formatAbsoluteDateTime, formatRelativeTime } from "./format";

const RELATIVE_TIME_TICK_MS = 60_000;

interface RelativeTimeProps {
  iso: string;
  className?: string;
}

/** "5m ago", kept up to date, with the whole date for those who ask. */
export function RelativeTime({ iso, className }: RelativeTimeProps) {
  const [, setTick] = useState(0);
  useEffect(() => {
    const timer = setInterval(() => setTick((tick) => tick + 1), RELATIVE_TIME_TICK_MS);
    return () => clearInterval(timer);
  }, []);
  const absolute = formatAbsoluteDateTime(iso);
  return (
    <Tooltip content={absolute}>
      <time dateTime={iso} className={className}>
        {formatRelativeTime(iso)}
      </time>
    </Tooltip>
  );
}
