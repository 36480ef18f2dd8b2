import { use } from "react";
import { provided } from "../../../base/provided";

/** What the user does in the tour's steps that wait for them. */
export type ProductTourAction = "open-task-create" | "save-task";

export interface ProductTour {
  active: boolean;
  stepIndex: number;
  stepCount: number;
  /** The step waits for no action, or it was done. */
  isCurrentStepUnlocked: boolean;
  next: () => void;
  back: () => void;
  skip: () => void;
  finish: () => void;
  startTour: () => void;
  /** Also forgets that the tour was completed. */
  restartTour: () => void;
  /** Counts only while the current step waits for that action. */
  reportTourAction: (action: ProductTourAction) => void;
}

export const [ProductTourContext, useProductTour] = provided<ProductTour>("useProductTour", "ProductTourProvider");
export const useOptionalProductTour = (): ProductTour | null => use(ProductTourContext);
