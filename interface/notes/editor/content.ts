import { clamp } from "@shared/common/clamp";
import { createDocument, type Editor, getHTMLFromFragment } from "@tiptap/core";
import { Fragment, type Node } from "@tiptap/pm/model";
import { EditorState, TextSelection } from "@tiptap/pm/state";

/** Blanks that the user typed are there again when the note is opened. */
export const PARSE_OPTIONS = { preserveWhitespace: true };

/** Writes a document as clean HTML. A key changes one block, and only that is written and sanitised again. */
export function createHtmlWriter(sanitize: (html: string) => string): (doc: Node) => string {
  const written = new WeakMap<Node, string>();
  return ({ children, content, type: { schema } }) => {
    const write = (blocks: Fragment) => sanitize(getHTMLFromFragment(blocks, schema));
    const changed = children.filter((block) => !written.has(block));
    const elements = [...new DOMParser().parseFromString(write(Fragment.from(changed)), "text/html").body.children];
    // A host's stricter sanitiser has taken a block apart.
    if (elements.length !== changed.length) {
      return write(content);
    }
    for (const [index, block] of changed.entries()) {
      written.set(block, elements[index]?.outerHTML ?? "");
    }
    return children.map((block) => written.get(block)).join("");
  };
}

/** Shows another text without telling of a change. The caret stays with its words, and no undo brings the old text back. */
export function replaceDocument(editor: Editor, html: string): void {
  const { view, schema } = editor;
  const { doc: before, selection, plugins } = view.state;
  const doc = createDocument(html, schema, PARSE_OPTIONS);
  if (doc.eq(before)) {
    return;
  }
  const carry = (position: number) => doc.resolve(carryPosition(position, before, doc));
  const kept = TextSelection.between(carry(selection.anchor), carry(selection.head));
  view.updateState(EditorState.create({ doc, selection: kept, plugins }));
  // The toolbar listens to transactions only.
  view.dispatch(view.state.tr);
}

function carryPosition(position: number, before: Node, after: Node): number {
  const start = before.content.findDiffStart(after.content) ?? position;
  const end = before.content.findDiffEnd(after.content);
  const shift = position > start && end && position >= end.a ? end.b - end.a : 0;
  return clamp(position + shift, 0, after.content.size);
}
