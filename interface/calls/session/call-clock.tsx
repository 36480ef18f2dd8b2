import { useTick } from "../../base/use-tick";
import { formatCallClock } from "./labels";

/** A component of its own, so that only this text is drawn again every second. */
export function CallClock({ startedAt }: { startedAt: string }) {
  useTick(1000);
  return <time style={{ fontVariantNumeric: "tabular-nums" }}>{formatCallClock(startedAt, Date.now())}</time>;
}
