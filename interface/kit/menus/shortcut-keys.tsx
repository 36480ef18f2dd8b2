import { msg } from "@shared/i18n/msg";
import { t } from "../../base/i18n";
import { classNames } from "../class-names";
import "./key-caps.css";

const KEY_LABELS: Readonly<Record<string, string>> = {
  shift: msg("Shift"),
  delete: msg("Del"),
  backspace: msg("Del"),
  escape: msg("Esc"),
  enter: msg("Enter"),
};

export function formatShortcutKey(key: string): string {
  const label = KEY_LABELS[key.toLowerCase()];
  if (label) {
    return t(label);
  }
  return key.length === 1 ? key.toUpperCase() : key;
}

interface KeyboardShortcutKeysProps {
  keys: readonly string[];
  className?: string;
  /** Use "on-accent" on a coloured button. */
  tone?: "default" | "on-accent";
}

export const KeyboardShortcutKeys = ({ keys, className, tone = "default" }: KeyboardShortcutKeysProps) => (
  <span className={classNames("ui-kbd", tone === "on-accent" && "ui-kbd--on-accent", className)} aria-hidden="true">
    {keys.map((key) => (
      <kbd key={key}>{formatShortcutKey(key)}</kbd>
    ))}
  </span>
);

/** For lists of shortcuts, where screen readers should read the keys too. */
export const SpokenShortcutKeys = ({ keys }: { keys: readonly string[] }) => (
  <>
    <span className="sr">{keys.map(formatShortcutKey).join(" ")}</span>
    <KeyboardShortcutKeys keys={keys} />
  </>
);
