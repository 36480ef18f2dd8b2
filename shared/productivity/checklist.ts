/*
 * Changes checklists without touching the list passed in, and condenses one into a preview.
 * Adding, toggling and removing build a new array and number it again, so that `order` equals the
 * place in the array. Editing a text keeps the orders as they are, unless the text is blank and
 * the item is removed. The preview sorts by `order` itself and does not need the array to be
 * sorted.
 */
import { shortenText } from "../common/cut-text";
import { createClientId } from "./client-id";
import type { TaskSubtask } from "./tasks";

type Checklist = readonly TaskSubtask[];

/**
 * Ignores the old `order`: items that stand in the array with 7 and 3 become 0 and 1. The array
 * must already be in the intended sequence.
 */
export const normalizeChecklistOrder = (items: Checklist): TaskSubtask[] =>
  items.map((item, order) => ({ ...item, order }));

export const cloneChecklistItems = (items: Checklist): TaskSubtask[] => items.map((item) => ({ ...item }));

export const countChecklistProgress = (items: Checklist) => ({
  done: items.filter((item) => item.done).length,
  total: items.length,
});

/**
 * An unknown id toggles nothing, but the result is still a new, renumbered array.
 */
export const toggleChecklistItem = (items: Checklist, id: string): TaskSubtask[] =>
  normalizeChecklistOrder(items.map((item) => (item.id === id ? { ...item, done: !item.done } : item)));

export const removeChecklistItem = (items: Checklist, id: string): TaskSubtask[] =>
  normalizeChecklistOrder(items.filter((item) => item.id !== id));

/** Removes the item if the text is empty. */
export function updateChecklistItemText(items: Checklist, id: string, text: string): TaskSubtask[] {
  const trimmed = text.trim();
  return trimmed
    ? items.map((item) => (item.id === id ? { ...item, text: trimmed } : item))
    : removeChecklistItem(items, id);
}

/** Returns the same list if the text is empty, so that callers can tell that nothing has changed. */
export function addChecklistItem<Items extends Checklist>(
  items: Items,
  text: string,
  createId: () => string = createClientId,
): Items | TaskSubtask[] {
  const trimmed = text.trim();
  // The id is created only when there is a text. The `order` given here is overwritten by the
  // renumbering.
  return trimmed
    ? normalizeChecklistOrder([...items, { id: createId(), text: trimmed, done: false, order: items.length }])
    : items;
}

export interface ChecklistPreview {
  readonly hasChecklist: boolean;
  readonly done: number;
  readonly total: number;
  readonly progressLabel: string;
  readonly progressPercent: number;
  readonly visibleItems: readonly Pick<TaskSubtask, "id" | "text" | "done">[];
  readonly overflowCount: number;
}

export const EMPTY_CHECKLIST_PREVIEW: ChecklistPreview = {
  hasChecklist: false,
  done: 0,
  total: 0,
  progressLabel: "",
  progressPercent: 0,
  visibleItems: [],
  overflowCount: 0,
};

/** Shows open items first. */
export function buildChecklistListPreview(
  items: Checklist,
  { maxVisible = 2, maxTextLength = 36 }: { maxVisible?: number; maxTextLength?: number } = {},
): ChecklistPreview {
  // Also keeps the percentage below from dividing 0 by 0.
  if (items.length === 0) {
    return EMPTY_CHECKLIST_PREVIEW;
  }
  const { done, total } = countChecklistProgress(items);
  // `toSorted` copies, so the caller's list stays as it is. An open item counts as 0 and a done
  // one as 1; `order` decides between equals. Done items appear only if open ones leave room.
  const visibleItems = items
    .toSorted((a, b) => Number(a.done) - Number(b.done) || a.order - b.order)
    .slice(0, maxVisible)
    .map((item) => ({ id: item.id, text: shortenText(item.text, maxTextLength), done: item.done }));
  return {
    hasChecklist: true,
    done,
    total,
    progressLabel: `${done}/${total}`,
    progressPercent: Math.round((done / total) * 100),
    visibleItems,
    overflowCount: total - visibleItems.length,
  };
}
