import { inFrontOf } from "../../data/drafts";
import { createBlankTaskFormValues, type TaskFormValues } from "./form-values";

const dueOf = ({ dueDate, dueTime, showDueTime }: TaskFormValues) => ({ dueDate, dueTime, showDueTime });

function hasChosenDue({ dueDate, dueTime }: TaskFormValues): boolean {
  const blank = createBlankTaskFormValues();
  return dueDate !== blank.dueDate || dueTime !== blank.dueTime;
}

/**
 * Combines a task that couldn't be saved with the one typed after it. Texts are joined. For everything else, the later
 * values count.
 */
export const joinTaskForms = (unsent: TaskFormValues, later: TaskFormValues): TaskFormValues => ({
  ...later,
  // The date may also be in the title, from which it is removed here.
  ...dueOf(hasChosenDue(later) ? later : unsent),
  title: inFrontOf(unsent.title, later.title),
  description: [unsent.description, later.description].filter(Boolean).join("\n\n"),
  tagsText: [unsent.tagsText, later.tagsText].filter(Boolean).join("\n"),
  checklistItems: [...unsent.checklistItems, ...later.checklistItems].map((item, order) => ({ ...item, order })),
});
