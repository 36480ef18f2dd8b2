import { type Editor, Extension } from "@tiptap/core";
import { ALIGN_CLASS_PREFIX } from "./sanitize";

const RICH_TEXT_ALIGNMENTS = ["left", "center", "right"] as const;
export type RichTextAlignment = (typeof RICH_TEXT_ALIGNMENTS)[number];

const ALIGNABLE_NODE_TYPES = ["paragraph", "heading"];

/** Pressed together with Shift and Ctrl (or ⌘). */
export const ALIGN_KEYS = { left: "L", center: "E", right: "R" } as const;

declare module "@tiptap/core" {
  interface Commands<ReturnType> {
    richTextAlign: { setRichTextAlign: (alignment: RichTextAlignment) => ReturnType };
  }
}

/** "left" is the default and isn't stored. */
const toStored = (alignment: unknown) => (alignment === "center" || alignment === "right" ? alignment : null);

export function parseAlignmentFromElement({ classList, style }: HTMLElement) {
  const named = [...classList].flatMap((name) =>
    RICH_TEXT_ALIGNMENTS.filter((alignment) => name === ALIGN_CLASS_PREFIX + alignment),
  );
  return toStored(named.at(-1) ?? style.textAlign);
}

/** Uses a class, because the sanitiser removes styles. */
export const renderAlignmentAttributes = (alignment: unknown) =>
  toStored(alignment) ? { class: ALIGN_CLASS_PREFIX + alignment } : {};

export const readActiveAlignment = (editor: Editor): RichTextAlignment =>
  (["center", "right"] as const).find((textAlign) => editor.isActive({ textAlign })) ?? "left";

export const RichTextAlign = Extension.create({
  name: "richTextAlign",

  addGlobalAttributes: () => [
    {
      types: ALIGNABLE_NODE_TYPES,
      attributes: {
        textAlign: {
          default: null,
          parseHTML: parseAlignmentFromElement,
          renderHTML: ({ textAlign }) => renderAlignmentAttributes(textAlign),
        },
      },
    },
  ],

  addCommands: () => ({
    setRichTextAlign:
      (alignment) =>
      ({ commands }) =>
        ALIGNABLE_NODE_TYPES.map((type) => commands.updateAttributes(type, { textAlign: toStored(alignment) })).some(
          Boolean,
        ),
  }),

  addKeyboardShortcuts() {
    return Object.fromEntries(
      RICH_TEXT_ALIGNMENTS.map((alignment) => [
        `Mod-Shift-${ALIGN_KEYS[alignment].toLowerCase()}`,
        () => this.editor.commands.setRichTextAlign(alignment),
      ]),
    );
  },
});
