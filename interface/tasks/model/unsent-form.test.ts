import { expect, it } from "vitest";
import { createBlankTaskFormValues } from "./form-values";
import { joinTaskForms } from "./unsent-form";

it.each([
  [{}, { dueDate: "2031-03-12", dueTime: "17:00" }],
  [{ dueDate: "2031-04-01" }, { dueDate: "2031-04-01", showDueTime: false }],
])("keeps a refused task's due date unless another was chosen since: %j", (chosen, due) => {
  const blank = createBlankTaskFormValues();
  const unsent = { ...blank, dueDate: "2031-03-12", dueTime: "17:00", showDueTime: true };
  expect(joinTaskForms(unsent, { ...blank, ...chosen })).toMatchObject(due);
});
