import type { ShortcutBinding } from "../../core/inbox/shortcuts/context";

type Keys = readonly string[];
type Bindings = readonly ShortcutBinding[];

const isBindingPrefix = (buffer: Keys, bindings: Bindings) =>
  bindings.some(({ keys }) => keys.length > buffer.length && buffer.every((key, index) => key === keys[index]));

const longestMatchingBinding = (buffer: Keys, bindings: Bindings) =>
  bindings
    .filter(({ keys }) => keys.length > 0 && keys.every((key, index) => key === buffer.at(index - keys.length)))
    .sort((a, b) => b.keys.length - a.keys.length)[0];

/** The shortcut for the latest keys. Null if they could be the beginning of a longer one. */
export const matchShortcut = (buffer: Keys, bindings: Bindings): ShortcutBinding | undefined =>
  isBindingPrefix(buffer, bindings) ? undefined : longestMatchingBinding(buffer, bindings);

export const findShiftShortcutBinding = (key: string, bindings: Bindings): ShortcutBinding | undefined =>
  bindings.find(({ keys }) => keys.length === 2 && keys[0] === "Shift" && keys[1] === key.toLowerCase());
