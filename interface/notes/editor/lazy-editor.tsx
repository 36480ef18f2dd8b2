import { lazyModule, useLazyModule } from "../../base/lazy-module";
import { NoteBodySkeleton } from "../page/skeletons";
import type { RichTextEditorProps } from "./rich-text-editor";

/** The editor is as large as a whole page, so it is loaded separately. Only import types from its modules. */
export const richTextCode = lazyModule(() => import("./rich-text-editor"));

/** The props that a note's panel passes to the editor. */
export type NoteBodyProps = Pick<RichTextEditorProps, "value" | "onChange" | "onEditorBridge" | "disabled">;

/** The editor for a note's text. Its toolbar is in the window bar. */
export function NoteBodyEditor(props: RichTextEditorProps) {
  const code = useLazyModule(richTextCode, true);
  return code ? (
    <code.RichTextEditor {...props} variant="document" enableMentions showToolbar={false} />
  ) : (
    <NoteBodySkeleton />
  );
}
