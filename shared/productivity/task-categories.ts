export const TASK_CATEGORY_PM_ID = "00000000-0000-4000-8000-000000000099";
export const TASK_CATEGORY_PROD_ID = "00000000-0000-4000-8000-000000000098";
export const TASK_CATEGORY_GROWTH_ID = "00000000-0000-4000-8000-000000000097";

export const DEFAULT_CATEGORY_NAME = "Project Mgmt";

/**
 * The categories that exist from the start. The service replaces these ids with those of the user's own categories of
 * the same name.
 */
export const BUILT_IN_TASK_CATEGORIES = [
  { id: TASK_CATEGORY_PM_ID, name: DEFAULT_CATEGORY_NAME, color: "#0d9488" },
  { id: TASK_CATEGORY_PROD_ID, name: "Productivity", color: "#2563eb" },
  { id: TASK_CATEGORY_GROWTH_ID, name: "Personal Growth", color: "#9333ea" },
] as const;
