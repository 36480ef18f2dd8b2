/** Ctrl+Enter and ⌘+Enter both submit a form, on every system. */
export const isSubmitShortcut = ({ key, ctrlKey, metaKey }: Pick<KeyboardEvent, "key" | "ctrlKey" | "metaKey">) =>
  key === "Enter" && (ctrlKey || metaKey);
