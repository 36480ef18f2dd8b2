import { type ReactNode, useEffect, useEffectEvent, useMemo, useState } from "react";
import { lazyModule, useLazyModule } from "../../base/lazy-module";
import { useOpenPage } from "../../base/open-page";
import { type ProductTour, ProductTourContext } from "../../core/inbox/tour/context";
import { subscribeAccountSessionReset } from "../../data/session-buses";
import { clearProductTourCompleted, markProductTourCompleted } from "./flags";
import { getProductTourStep, PRODUCT_TOUR_STEPS, resolveProductTourNextIndex } from "./tour-steps";

const overlayCode = lazyModule(() => import("./tour-overlay"));

/** Gives the user time to see the result of their action. */
const AUTO_ADVANCE_MS = 650;

const atStep = (stepIndex: number) => ({ active: true, stepIndex, isActionDone: false });
const INACTIVE = { ...atStep(0), active: false };

export function ProductTourProvider({ children }: { children: ReactNode }) {
  const openPage = useOpenPage();
  const [{ active, stepIndex, isActionDone }, setState] = useState(INACTIVE);
  const code = useLazyModule(overlayCode, active);

  const tour = useMemo((): ProductTour => {
    const unlocked = isActionDone || !getProductTourStep(stepIndex).interaction;
    const finish = () => {
      markProductTourCompleted();
      setState(INACTIVE);
    };
    return {
      active,
      stepIndex,
      stepCount: PRODUCT_TOUR_STEPS.length,
      isCurrentStepUnlocked: unlocked,
      next() {
        const index = resolveProductTourNextIndex(stepIndex, unlocked);
        return index < PRODUCT_TOUR_STEPS.length ? setState(atStep(index)) : finish();
      },
      back: () => stepIndex > 0 && setState(atStep(stepIndex - 1)),
      skip: finish,
      finish,
      startTour: () => setState(atStep(0)),
      restartTour() {
        clearProductTourCompleted();
        setState(atStep(0));
      },
      reportTourAction: (action) =>
        setState((state) => {
          // Enter in the title saves the task before the tour has reached the form's button.
          const isSavedEarly = action === "save-task" && getProductTourStep(state.stepIndex).id === "tasks-form";
          const index = state.stepIndex + (isSavedEarly ? 1 : 0);
          return getProductTourStep(index).interaction === action
            ? { ...state, stepIndex: index, isActionDone: true }
            : state;
        }),
    };
  }, [active, stepIndex, isActionDone]);

  // Only navigates when the step changes, so that users can visit other pages in between.
  const showPage = useEffectEvent((index: number) => openPage(getProductTourStep(index).path, { replace: true }));
  useEffect(() => {
    if (active) {
      showPage(stepIndex);
    }
  }, [active, stepIndex]);

  useEffect(() => {
    if (isActionDone) {
      const timer = setTimeout(tour.next, AUTO_ADVANCE_MS);
      return () => clearTimeout(timer);
    }
  }, [isActionDone, tour]);

  useEffect(() => subscribeAccountSessionReset(() => setState(INACTIVE)), []);

  return (
    <ProductTourContext value={tour}>
      {children}
      {active && code && <code.ProductTourOverlay />}
    </ProductTourContext>
  );
}
