import { Editor } from "@tiptap/core";
import { Placeholder } from "@tiptap/extensions";
import type { EditorProps } from "@tiptap/pm/view";
import { useLayoutEffect, useMemo, useRef, useState } from "react";
import { isLinkOpenModifier } from "../../app/links";
import { useTranslation } from "../../base/i18n";
import { useLatest } from "../../base/use-latest";
import { isMacPlatform } from "../../kit";
import type { MentionUser } from "../../kit/mentions/people";
import { type ClickHandlers, handleRichTextEditorClick, resolveRichTextClick } from "./clicks";
import { createHtmlWriter, PARSE_OPTIONS, replaceDocument } from "./content";
import { createRichTextBaseExtensions } from "./extensions";
import { handleFigmaEmbedPaste } from "./figma-embed";
import { useRichTextLinkDialog } from "./link-dialog";
import { useRichTextLinkHover } from "./link-hover";
import { createMentionEditorExtension, createMentionSuggestionCell, type MentionEditorOptions } from "./mention-node";
import { MentionPopup } from "./mention-popup";
import { wrapPlainMentionTokens } from "./plain-mentions";
import { sanitizeNoteHtml } from "./sanitize";
import { RichTextEditorToolbar } from "./toolbar";
import "./rich-text-editor.css";

export { RichTextEditorToolbar };

/** What a toolbar outside of the editor needs. */
export interface EditorBridge {
  editor: Editor;
  openLinkDialog: () => void;
}

export interface RichTextEditorProps {
  /** Any other than the editor's last output replaces the text, also under the caret: hold back what is unsaved. */
  value: string;
  onChange: (html: string) => void;
  placeholder?: string;
  disabled?: boolean;
  ariaLabel?: string;
  variant?: "boxed" | "document";
  enableMentions?: boolean;
  showLists?: boolean;
  showToolbar?: boolean;
  /** Has to keep its identity. */
  sanitizeHtml?: (html: string) => string;
  mentionOptions?: MentionEditorOptions;
  /** Their plain "@username" becomes a mention. */
  hydrateMentionUsers?: readonly MentionUser[];
  onMentionClick?: ClickHandlers["onMentionClick"];
  /** Has to keep its identity. */
  onEditorBridge?: (bridge: EditorBridge | null) => void;
}

/** Edits one document. For another, change its `key`. */
export function RichTextEditor(props: RichTextEditorProps) {
  const { t } = useTranslation();
  const { value, disabled = false, enableMentions = false, hydrateMentionUsers, onEditorBridge } = props;
  const { variant = "boxed", showToolbar = true, sanitizeHtml = sanitizeNoteHtml, ariaLabel = t("Note body") } = props;
  const invitation = props.placeholder ?? t("Start writing…");
  const placeholder = enableMentions ? `${invitation} ${t("(@username to mention)")}` : invitation;

  const hostRef = useRef<HTMLDivElement>(null);
  const [editor, setEditor] = useState<Editor | null>(null);
  const [mentionList] = useState(createMentionSuggestionCell);
  const { openLinkDialog, linkDialog } = useRichTextLinkDialog(editor);
  const hover = useRichTextLinkHover();
  /** The value that the document stands for, whether it came in or went out. */
  const shownValue = useRef(value);
  const writeHtml = useMemo(() => createHtmlWriter(sanitizeHtml), [sanitizeHtml]);
  const latest = useLatest({
    ...props,
    ...hover,
    openLinkDialog,
    onLinkOpened: hover.hideLinkHover,
    htmlOf: (source: Editor) => writeHtml(source.state.doc),
    prepare: (html: string) => wrapPlainMentionTokens(sanitizeHtml(html), hydrateMentionUsers ?? []),
  });

  useLayoutEffect(() => {
    shownValue.current = latest.current.value;
    const mentionOptions = () => latest.current.mentionOptions ?? {};
    const made = new Editor({
      element: hostRef.current,
      extensions: [
        ...createRichTextBaseExtensions(),
        Placeholder.configure({ placeholder }),
        ...(enableMentions ? [createMentionEditorExtension(mentionOptions, mentionList)] : []),
      ],
      content: latest.current.prepare(shownValue.current),
      parseOptions: PARSE_OPTIONS,
      injectCSS: false,
      editorProps: {
        ...createEventHandlers(() => latest.current),
        attributes: { class: "rich-text", "aria-label": ariaLabel, "aria-multiline": "true" },
      },
      onUpdate() {
        shownValue.current = latest.current.htmlOf(made);
        latest.current.onChange(shownValue.current);
      },
    });
    setEditor(made);
    return () => made.destroy();
  }, [latest, mentionList, enableMentions, placeholder, ariaLabel]);

  // An editor that was ended with a hidden page is still here when the effects run again.
  useLayoutEffect(() => {
    if (editor?.isDestroyed === false && value !== shownValue.current) {
      shownValue.current = value;
      replaceDocument(editor, latest.current.prepare(value));
    }
  }, [editor, value, latest]);

  useLayoutEffect(() => {
    if (editor?.isDestroyed === false && editor.isEditable === disabled) {
      editor.setEditable(!disabled, false);
    }
  }, [editor, disabled]);

  // People who become known after the text is shown.
  const hydratedFor = useRef(hydrateMentionUsers);
  useLayoutEffect(() => {
    if (editor?.isDestroyed !== false || hydratedFor.current === hydrateMentionUsers) {
      return;
    }
    hydratedFor.current = hydrateMentionUsers;
    const current = latest.current.htmlOf(editor);
    const hydrated = wrapPlainMentionTokens(current, hydrateMentionUsers ?? []);
    if (hydrated !== current && editor.isEditable && !editor.isFocused) {
      editor.chain().setMeta("addToHistory", false).setContent(hydrated, { parseOptions: PARSE_OPTIONS }).run();
    }
  }, [editor, hydrateMentionUsers, latest]);

  useLayoutEffect(() => {
    onEditorBridge?.(editor && { editor, openLinkDialog });
    return () => onEditorBridge?.(null);
  }, [editor, openLinkDialog, onEditorBridge]);

  return (
    <div className={`rich-text-editor rich-text-editor--${variant}`}>
      {editor && showToolbar && (
        <RichTextEditorToolbar editor={editor} showLists={props.showLists} onToggleLink={openLinkDialog} />
      )}
      <div ref={hostRef} className="rich-text-editor__content" />
      {editor && (
        <MentionPopup editor={editor} list={mentionList} memberAvatars={props.mentionOptions?.memberAvatars} />
      )}
      {linkDialog}
      {hover.linkHover}
    </div>
  );
}

type Handlers = ClickHandlers & ReturnType<typeof useRichTextLinkHover> & Pick<EditorBridge, "openLinkDialog">;

const createEventHandlers = (handlers: () => Handlers): EditorProps => ({
  handlePaste: handleFigmaEmbedPaste,
  // A note has no tables, and the texts of a row's cells would run together.
  transformPastedHTML: (html) => html.replace(/<\/t[dh]>/gi, " $&"),
  // Or the editor would select the chip, and with the modifier the whole paragraph.
  handleClick: (_view, _at, event) => resolveRichTextClick(event, handlers()) !== null,
  handleKeyDown({ state }, event) {
    const isLinkKey = event.key.toLowerCase() === "k" && isLinkOpenModifier(event, isMacPlatform()) && !event.altKey;
    if (!isLinkKey || state.selection.empty) {
      return false;
    }
    // Without a selection the same key opens the palette, which listens on the window.
    event.stopPropagation();
    handlers().openLinkDialog();
    return true;
  },
  handleDOMEvents: {
    click: (_view, event) => handleRichTextEditorClick(event, handlers()),
    mouseover: (_view, event) => handlers().handleMouseOver(event),
    mouseout: (_view, event) => handlers().handleMouseOut(event),
    // Files are left to the pane around the editor.
    drop: (_view, { dataTransfer }) => dataTransfer?.types.includes("Files"),
  },
});
