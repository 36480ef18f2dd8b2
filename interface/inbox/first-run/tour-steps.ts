import type { ProductTourAction } from "../../core/inbox/tour/context";

const TASK_LIST = "/home/tasks?view=list";

const STEPS = [
  { id: "welcome", path: "/home" },
  { id: "home", path: "/home", targetId: "home-nav" },
  { id: "tasks", path: "/home/tasks", targetId: "tasks-nav" },
  {
    id: "tasks-create",
    path: TASK_LIST,
    targetId: "tasks-new-button",
    interaction: "open-task-create",
    skipTo: "inbox",
  },
  { id: "tasks-form", path: TASK_LIST, targetId: "task-form-title" },
  { id: "tasks-save", path: TASK_LIST, targetId: "task-form-submit", interaction: "save-task", skipTo: "inbox" },
  { id: "inbox", path: "/home/inbox", targetId: "inbox-nav" },
  { id: "insights", path: "/home/insights", targetId: "insights-nav" },
  { id: "search", path: "/home", targetId: "search" },
  { id: "teams", path: "/home", targetId: "scope-picker" },
  { id: "finish", path: "/home" },
] as const;

export type ProductTourStepId = (typeof STEPS)[number]["id"];

/** The texts are loaded with the tour's code. */
interface ProductTourStep {
  id: ProductTourStepId;
  path: string;
  /** The `data-tour-target` of the highlighted element. Without one, the card is centred. */
  targetId?: string;
  /** An action that the tour waits for before it continues. */
  interaction?: ProductTourAction;
  /** The next step if the user skips the action. */
  skipTo?: ProductTourStepId;
}

export const PRODUCT_TOUR_STEPS: readonly ProductTourStep[] = STEPS;

export const getProductTourStep = (index: number): ProductTourStep => PRODUCT_TOUR_STEPS[index] ?? STEPS[0];

export function resolveProductTourNextIndex(index: number, unlocked: boolean): number {
  const { skipTo } = getProductTourStep(index);
  return Math.max(index + 1, unlocked ? 0 : PRODUCT_TOUR_STEPS.findIndex(({ id }) => id === skipTo));
}
