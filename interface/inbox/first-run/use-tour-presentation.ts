import { useEffect, useState } from "react";
import { useLatest } from "../../base/use-latest";
import type { TourRect } from "./tour-geometry";
import { getProductTourStep } from "./tour-steps";
import { subscribeTourTargetMeasurements } from "./tour-target";

const TOUR_ROUTE_SETTLE_MS = 280;
const TOUR_SAME_ROUTE_SETTLE_MS = 72;
/** After this time, a step is shown without its target, which may never appear. */
const TARGET_WAIT_MS = 2000;

const pathnameOf = (index: number) => getProductTourStep(index).path.split("?")[0];

const resolveTourSettleDelay = (from: number, to: number) =>
  pathnameOf(from) === pathnameOf(to) ? TOUR_SAME_ROUTE_SETTLE_MS : TOUR_ROUTE_SETTLE_MS;

interface Presentation {
  index: number;
  rect: TourRect | null;
  viewportWidth: number;
  viewportHeight: number;
}

const presentationOf = (index: number, rect: TourRect | null): Presentation => ({
  index,
  rect,
  viewportWidth: window.innerWidth,
  viewportHeight: window.innerHeight,
});

/** The step to show. It changes once the next step's target is visible. */
export function useTourStepPresentation(stepIndex: number): Presentation {
  const [presented, setPresented] = useState(() => presentationOf(stepIndex, null));
  const shownIndex = useLatest(presented.index);

  useEffect(() => {
    const { targetId } = getProductTourStep(stepIndex);
    let rect: TourRect | null = null;
    let isPresented = shownIndex.current === stepIndex;
    let settling: ReturnType<typeof setTimeout> | undefined;

    function present() {
      isPresented = true;
      const next = presentationOf(stepIndex, rect);
      setPresented((last) => (JSON.stringify(last) === JSON.stringify(next) ? last : next));
    }

    const waiting = setTimeout(present, TARGET_WAIT_MS);
    const unsubscribe = subscribeTourTargetMeasurements(targetId, (measured) => {
      rect = measured;
      if (isPresented) {
        present();
      } else if (rect || !targetId) {
        settling ??= setTimeout(present, resolveTourSettleDelay(shownIndex.current, stepIndex));
      }
    });
    return () => {
      unsubscribe();
      clearTimeout(waiting);
      clearTimeout(settling);
    };
  }, [stepIndex, shownIndex]);

  return presented;
}
