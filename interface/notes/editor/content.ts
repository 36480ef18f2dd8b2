import { clamp } from "@shared/common/clamp";
import { createDocument, type Editor } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { EditorState, TextSelection } from "@tiptap/pm/state";

/** Blanks that the user typed are there again when the note is opened. */
export const PARSE_OPTIONS = { preserveWhitespace: true };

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
