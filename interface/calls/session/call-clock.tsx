import { useTick } from "../../base/use-tick";
import { formatCallClock } from "./labels";

/** A component of its own, so that nothing else is drawn anew each second. */
export function CallClock({ startedAt }: { startedAt: string }) {
  useTick(1000);
  return <time style={{ fontVariantNumeric: "tabular-nums" }}>{formatCallClock(startedAt, Date.now())}</time>;
}
