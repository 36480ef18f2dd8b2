import { type Extensions, wrappingInputRule } from "@tiptap/core";
import { Link } from "@tiptap/extension-link";
import { OrderedList } from "@tiptap/extension-list";
import { StarterKit } from "@tiptap/starter-kit";
import { RichTextAlign } from "./align";
import { FigmaEmbedNode } from "./figma-embed";
import { LINK_ATTRIBUTES } from "./sanitize";

/** Always counts from 1, in digits. So only "1. " begins one: any other number would be lost. */
const NumberedList = OrderedList.extend({
  addAttributes: () => ({}),
  renderHTML: () => ["ol", 0],
  addProseMirrorPlugins: () => [],
  addInputRules() {
    return [wrappingInputRule({ find: /^1\.\s$/, type: this.type })];
  },
});

/** With its scheme or without one. An e-mail address stays text. */
const isWebAddress = (text: string) => /^(https?:\/\/|[^@:/]+\.[a-z]+([/?#]|$))/i.test(text);

/** It has nothing but its address, whatever a pasted one brings along. */
const PlainLink = Link.extend({ addAttributes: () => ({ href: { default: null } }) }).configure({
  openOnClick: false,
  defaultProtocol: "https",
  shouldAutoLink: isWebAddress,
  HTMLAttributes: LINK_ATTRIBUTES,
});

/** Only what the sanitiser keeps: the user would see other formatting, and the save would take it away. */
export const createRichTextBaseExtensions = (): Extensions => [
  StarterKit.configure({
    code: false,
    codeBlock: false,
    strike: false,
    horizontalRule: false,
    heading: { levels: [1, 2, 3] },
    link: false,
    orderedList: false,
    // It would add a paragraph on the first click into a note that ends in a list.
    trailingNode: false,
  }),
  NumberedList,
  RichTextAlign,
  PlainLink,
  FigmaEmbedNode,
];
