/** Saves a form from any of its fields, on every system with either key. */
export const isSubmitShortcut = ({ key, ctrlKey, metaKey }: Pick<KeyboardEvent, "key" | "ctrlKey" | "metaKey">) =>
  key === "Enter" && (ctrlKey || metaKey);
