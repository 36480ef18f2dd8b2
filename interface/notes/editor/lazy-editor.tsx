import { lazyModule, useLazyModule } from "../../base/lazy-module";
import { NoteBodySkeleton } from "../page/skeletons";
import type { RichTextEditorProps } from "./rich-text-editor";

/** Editor, toolbar and sanitiser weigh as much as a whole page may. Import only types from them. */
export const richTextCode = lazyModule(() => import("./rich-text-editor"));

/** What the panel of a note gives its body. */
export type NoteBodyProps = Pick<RichTextEditorProps, "value" | "onChange" | "onEditorBridge">;

/** A note's body, whose toolbar stands in the window bar. */
export function NoteBodyEditor(props: RichTextEditorProps) {
  const code = useLazyModule(richTextCode, true);
  return code ? (
    <code.RichTextEditor {...props} variant="document" enableMentions showToolbar={false} />
  ) : (
    <NoteBodySkeleton />
  );
}
