import { english } from "@shared/i18n/msg";
import { type ReactNode, useEffect, useId, useState } from "react";
import { registerClearableCache } from "../../data/client-caches";

export interface HighlightedCode {
  label: string;
  content: ReactNode;
}

/** Highlighting a very long line can take seconds. */
const LONGEST_HIGHLIGHTED_LINE = 1000;
const REMEMBERED_BLOCKS = 500;

/** Highlighted code, so that a row can be drawn in colour when it is scrolled back into view. */
const highlighted = new Map<string, HighlightedCode>();
registerClearableCache(() => highlighted.clear());

/** Shows plain code first, and highlights it when the window is idle. The height doesn't change. */
export function MessageCodeBlock({ value, language }: { value: string; language: string }) {
  const captionId = useId();
  const tag = language.toLowerCase();
  const key = `${tag}\n${value}`;
  const [made, setMade] = useState<{ key: string; code: HighlightedCode } | null>(null);
  const code = made?.key === key ? made.code : highlighted.get(key);
  const isWanted = !code && value.split("\n").every((line) => line.length <= LONGEST_HIGHLIGHTED_LINE);

  useEffect(() => {
    if (!isWanted) {
      return;
    }
    const wanted = new AbortController();
    import("./highlight")
      .then(({ highlightCodeBlock }) => highlightCodeBlock(value, tag, wanted.signal))
      .then(
        (result) => {
          highlighted.set(key, result);
          if (highlighted.size > REMEMBERED_BLOCKS) {
            highlighted.delete(highlighted.keys().next().value ?? "");
          }
          setMade({ key, code: result });
        },
        // If the highlighter can't be loaded, the code stays plain.
        () => {},
      );
    return () => wanted.abort();
  }, [isWanted, key, value, tag]);

  return (
    <figure className="code-block">
      <figcaption id={captionId}>{code?.label ?? (tag || english("text"))}</figcaption>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex lint/a11y/useSemanticElements: keyboard users must be able to scroll long lines */}
      <pre tabIndex={0} role="group" aria-labelledby={captionId}>
        <code>{code?.content ?? value}</code>
      </pre>
    </figure>
  );
}
