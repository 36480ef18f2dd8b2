import { inFrontOf } from "../../data/drafts";
import { createBlankTaskFormValues, type TaskFormValues } from "./form-values";

const dueOf = ({ dueDate, dueTime, showDueTime }: TaskFormValues) => ({ dueDate, dueTime, showDueTime });

function hasChosenDue({ dueDate, dueTime }: TaskFormValues): boolean {
  const blank = createBlankTaskFormValues();
  return dueDate !== blank.dueDate || dueTime !== blank.dueTime;
}

/** One form for a task that could not be saved and the one typed after it. No text is lost; the later choices hold. */
export const joinTaskForms = (unsent: TaskFormValues, later: TaskFormValues): TaskFormValues => ({
  ...later,
  // A day may have been typed too: it is taken out of the title.
  ...dueOf(hasChosenDue(later) ? later : unsent),
  title: inFrontOf(unsent.title, later.title),
  description: [unsent.description, later.description].filter(Boolean).join("\n\n"),
  tagsText: [unsent.tagsText, later.tagsText].filter(Boolean).join("\n"),
  checklistItems: [...unsent.checklistItems, ...later.checklistItems].map((item, order) => ({ ...item, order })),
});
