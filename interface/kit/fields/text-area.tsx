import { type ComponentProps, useImperativeHandle, useLayoutEffect, useReducer, useRef } from "react";

interface TextAreaProps extends Omit<ComponentProps<"textarea">, "defaultValue"> {
  value: string;
  /**
   * What the text belongs to, if that can change while the field is shown, such as a channel. Ctrl+Z then only takes back
   * what was typed since.
   */
  undoKey?: string | undefined;
}

/**
 * A text field of several lines. React doesn't control its text: it would also set `defaultValue` after every letter,
 * which makes the browser undo one letter at a time.
 */
export function TextArea({ value, undoKey, onChange, ref, ...attributes }: TextAreaProps) {
  const field = useRef<HTMLTextAreaElement>(null);
  const isFilled = useRef(false);
  const [, drawAgain] = useReducer((count: number) => count + 1, 0);

  useLayoutEffect(() => {
    // Setting the same text again would also move the cursor.
    if (field.current && field.current.value !== value) {
      field.current.value = value;
      if (!isFilled.current) {
        field.current.setSelectionRange(0, 0);
      }
    }
    isFilled.current = true;
  });
  // After the text has been set, because the parent may select it.
  // biome-ignore lint/correctness/useExhaustiveDependencies: another key has another element
  useImperativeHandle<HTMLTextAreaElement | null, HTMLTextAreaElement | null>(ref, () => field.current, [undoKey]);

  return (
    // biome-ignore lint/correctness/noRestrictedElements: the one place that draws it
    <textarea
      // A new element has nothing to undo.
      key={undoKey}
      // biome-ignore lint/a11y/noAutofocus: only takes over the focus from the element before
      autoFocus={document.activeElement === field.current}
      {...attributes}
      ref={field}
      onChange={(event) => {
        onChange?.(event);
        // The parent may have refused the new text, and then doesn't draw the field.
        drawAgain();
      }}
    />
  );
}
