import { use } from "react";
import { provided } from "../../../base/provided";

/** Actions of the user that some steps of the tour wait for. */
export type ProductTourAction = "open-task-create" | "save-task";

export interface ProductTour {
  active: boolean;
  stepIndex: number;
  stepCount: number;
  /** True if the step waits for no action or the action has been done. */
  isCurrentStepUnlocked: boolean;
  next: () => void;
  back: () => void;
  skip: () => void;
  finish: () => void;
  startTour: () => void;
  /** Also forgets that the tour was completed. */
  restartTour: () => void;
  /** Ignored unless the current step waits for this action. */
  reportTourAction: (action: ProductTourAction) => void;
}

export const [ProductTourContext, useProductTour] = provided<ProductTour>("useProductTour", "ProductTourProvider");
export const useOptionalProductTour = (): ProductTour | null => use(ProductTourContext);
