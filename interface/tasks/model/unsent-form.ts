import { inFrontOf } from "../../data/drafts";
import type { TaskFormValues } from "./form-values";

/** One form for a task that could not be saved and the one typed after it. No text is lost; the later choices hold. */
export const joinTaskForms = (unsent: TaskFormValues, later: TaskFormValues): TaskFormValues => ({
  ...later,
  title: inFrontOf(unsent.title, later.title),
  description: [unsent.description, later.description].filter(Boolean).join("\n\n"),
  tagsText: [unsent.tagsText, later.tagsText].filter(Boolean).join("\n"),
  checklistItems: [...unsent.checklistItems, ...later.checklistItems].map((item, order) => ({ ...item, order })),
});
