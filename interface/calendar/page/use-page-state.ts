import { useEffect, useMemo } from "react";
import { useSearchParams } from "react-router";
import { useAddressWriter } from "../../base/address-writer";
import {
  CALENDAR_PATH,
  type CalendarMode,
  type CalendarUrlState,
  parseCalendarUrlState,
  withCalendarState,
} from "../../core/calendar/address";
import {
  type CalendarSource,
  readCalendarSourcePref,
  setCalendarSourcePref,
  useCalendarSourcePref,
} from "../../core/calendar/source";

export type CalendarPageState = ReturnType<typeof useCalendarPageState>;

/** Period and source are stored in the address only. Missing parts are added to it. */
export function useCalendarPageState() {
  const [params] = useSearchParams();
  const savedSource = useCalendarSourcePref();
  const writeAddress = useAddressWriter();

  const actions = useMemo(() => {
    const change = (part: Partial<CalendarUrlState>) =>
      writeAddress(({ pathname, params }) =>
        pathname.startsWith(CALENDAR_PATH)
          ? withCalendarState(params, { ...parseCalendarUrlState(params, readCalendarSourcePref()), ...part })
          : null,
      );
    return {
      complete: () => change({}),
      setMode: (mode: CalendarMode) => change({ mode }),
      setAnchor: (anchor: Date) => change({ anchor }),
      setSource(source: CalendarSource) {
        setCalendarSourcePref(source);
        change({ source });
      },
    };
  }, [writeAddress]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new address may lack parameters
  useEffect(actions.complete, [params]);

  return useMemo(() => ({ ...parseCalendarUrlState(params, savedSource), ...actions }), [params, savedSource, actions]);
}
