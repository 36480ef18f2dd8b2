import type { Page } from "playwright-core";

export const CROWDED_TITLE =
  "Prepare the presentation for the harbour authority with all dock permits, the insurance terms and the prices for April";

/** Adds a personal task with so much in each of its fields that nothing fits. */
export const addCrowdedTask = (page: Page): Promise<void> =>
  page.evaluate(async (title) => {
    const lifeContext = "personal";
    const category = { name: "Household and garden maintenance", color: "#aa5522", lifeContext } as const;
    const address = `https://example.com/${"presentation".repeat(9)}`;
    const { id } = await window.tasks.create({
      title,
      lifeContext,
      description: `The slides are at ${address}`,
      priority: "urgent",
      categoryId: (await window.tasks.createCategory(category)).id,
      dueDate: new Date().toISOString(),
      tags: ["a-tag-of-all-thirty-two-letters!", "permits", "city", "insurance", "prices", "april", "slides"],
    });
    await window.tasks.update(id, { subtasks: [{ id: crypto.randomUUID(), text: title, done: false, order: 0 }] });
    await window.tasks.addComment(id, { text: `${title}: ${address}` });
  }, CROWDED_TITLE);
