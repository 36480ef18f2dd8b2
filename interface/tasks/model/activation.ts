import { readListSelectionModifiers } from "../../kit/rows/selection";

type Click = Parameters<typeof readListSelectionModifiers>[0];

/** A click opens the task, or selects it if others are selected or a modifier key is held. */
export function handleTaskSurfaceActivate<Event extends Click>(
  event: Event,
  bulkSelectionActive: boolean,
  onBulkPointerSelect: ((event: Event) => void) | undefined,
  onOpen: () => void,
): void {
  const { multi, range } = readListSelectionModifiers(event);
  if (bulkSelectionActive || multi || range) {
    onBulkPointerSelect?.(event);
  } else {
    onOpen();
  }
}

export const shouldShowTaskSelectionCheckbox = (bulkSelectionActive: boolean, onBulkCheckboxToggle?: unknown) =>
  bulkSelectionActive && Boolean(onBulkCheckboxToggle);
