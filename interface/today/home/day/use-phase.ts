import { useSearchParams } from "react-router";
import { useAddressWriter, withParams } from "../../../base/address-writer";
import { usePlanningPrefs } from "../../../core/planning/store";
import { useTodayKey } from "../../../kit/dates/use-today-key";
import { PHASE_PARAM, resolveTodayLoopPhase, type TodayLoopPhase } from "./phase";

export function useTodayLoopPhase() {
  const [params] = useSearchParams();
  const { morningCutoffHour } = usePlanningPrefs().prefs;
  const write = useAddressWriter();
  // Update at midnight, so that yesterday's review isn't shown the next morning.
  useTodayKey();
  return {
    phase: resolveTodayLoopPhase(params.get(PHASE_PARAM), new Date().getHours(), morningCutoffHour),
    setPhase: (next: TodayLoopPhase) => write((address) => withParams(address.params, { [PHASE_PARAM]: next })),
  };
}
