import { type Extensions, wrappingInputRule } from "@tiptap/core";
import { Link } from "@tiptap/extension-link";
import { OrderedList } from "@tiptap/extension-list";
import { StarterKit } from "@tiptap/starter-kit";
import { RichTextAlign } from "./align";
import { FigmaEmbedNode } from "./figma-embed";
import { LINK_ATTRIBUTES } from "./sanitize";

/** Lists always start at 1, because the stored HTML has no other start. So only "1. " begins a list while typing. */
const NumberedList = OrderedList.extend({
  addAttributes: () => ({}),
  renderHTML: () => ["ol", 0],
  addProseMirrorPlugins: () => [],
  addInputRules() {
    return [wrappingInputRule({ find: /^1\.\s$/, type: this.type })];
  },
});

/** Accepts addresses with and without `https://`. E-mail addresses don't become links. */
const isWebAddress = (text: string) => /^(https?:\/\/|[^@:/]+\.[a-z]+([/?#]|$))/i.test(text);

/** Links only keep their address when they are pasted. Without `parseHTML`, the address "5" would become a number. */
const PlainLink = Link.extend({
  addAttributes: () => ({ href: { default: null, parseHTML: (element) => element.getAttribute("href") } }),
}).configure({
  openOnClick: false,
  defaultProtocol: "https",
  shouldAutoLink: isWebAddress,
  HTMLAttributes: LINK_ATTRIBUTES,
});

/** Only includes formatting that the sanitiser keeps. Anything else would be lost when saving. */
export const createRichTextBaseExtensions = (): Extensions => [
  StarterKit.configure({
    code: false,
    codeBlock: false,
    strike: false,
    horizontalRule: false,
    heading: { levels: [1, 2, 3] },
    link: false,
    orderedList: false,
    // Would add an empty paragraph after a list as soon as the note is clicked.
    trailingNode: false,
  }),
  NumberedList,
  RichTextAlign,
  PlainLink,
  FigmaEmbedNode,
];
