import { english } from "@shared/i18n/msg";
import type { ChainedCommands, Editor } from "@tiptap/core";
import { useEditorState } from "@tiptap/react";
import { type KeyboardEvent, useLayoutEffect, useRef } from "react";
import { t, useTranslation } from "../../base/i18n";
import { isMacPlatform, platformModifierLabel } from "../../base/platform-keys";
import { Button } from "../../kit/button";
import { classNames } from "../../kit/class-names";
import { Tooltip } from "../../kit/floating/tooltip";
import { RdIcon, type RdIconName } from "../../kit/rd-icon";
import { moveToolbarFocus, toolbarButtons } from "../../kit/toolbar";
import { ALIGN_KEYS, type RichTextAlignment, readActiveAlignment } from "./align";
import "./toolbar.css";

const MAC_SYMBOLS = { alt: "⌥", shift: "⇧" };
const PC_LABELS = { alt: () => english("Alt"), shift: () => t("Shift") };

export const formatEditorShortcut = (key: string, mac: boolean, extra?: "alt" | "shift"): string =>
  [platformModifierLabel(mac), ...(extra ? [mac ? MAC_SYMBOLS[extra] : PC_LABELS[extra]()] : []), key].join(
    mac ? "" : "+",
  );

interface RichTextEditorToolbarProps {
  editor: Editor;
  onToggleLink: () => void;
  showLists?: boolean;
  className?: string;
}

export function RichTextEditorToolbar({
  editor,
  onToggleLink,
  showLists = true,
  className,
}: RichTextEditorToolbarProps) {
  const { t } = useTranslation();
  const active = useEditorState({ editor, selector: () => readActiveFormats(editor) });
  const order = useOrderAfterText(editor);
  const hint = (key: string, extra?: "alt" | "shift") => formatEditorShortcut(key, isMacPlatform(), extra);
  const run = (command: (chain: ChainedCommands) => ChainedCommands) => () => {
    if (editor.isEditable) {
      command(editor.chain().focus()).run();
    }
  };
  const align = (alignment: RichTextAlignment, label: string) => (
    <Tool
      icon={`align${alignment}`}
      label={label}
      hint={hint(ALIGN_KEYS[alignment], "shift")}
      active={active?.alignment === alignment}
      onClick={run((chain) => chain.setRichTextAlign(alignment))}
    />
  );
  return (
    <div {...order} className={classNames("rich-toolbar", className)} role="toolbar" aria-label={t("Formatting")}>
      <Tool
        icon="bold"
        label={t("Bold")}
        hint={hint("B")}
        active={active?.bold}
        onClick={run((chain) => chain.toggleBold())}
      />
      <Tool
        icon="italic"
        label={t("Italic")}
        hint={hint("I")}
        active={active?.italic}
        onClick={run((chain) => chain.toggleItalic())}
      />
      <Tool
        icon="heading"
        label={t("Heading")}
        hint={hint("2", "alt")}
        active={active?.heading}
        onClick={run((chain) => chain.toggleHeading({ level: 2 }))}
      />
      <i />
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset is for form controls */}
      <div role="group" aria-label={t("Text alignment")}>
        {align("left", t("Align left"))}
        {align("center", t("Align center"))}
        {align("right", t("Align right"))}
      </div>
      <i />
      {showLists && (
        <>
          <Tool
            icon="list"
            label={t("Bullet list")}
            tooltip={t("Bulleted list")}
            active={active?.bullets}
            onClick={run((chain) => chain.toggleBulletList())}
          />
          <Tool
            icon="numbered"
            label={t("Numbered list")}
            active={active?.numbers}
            onClick={run((chain) => chain.toggleOrderedList())}
          />
        </>
      )}
      <Tool
        icon="link"
        label={t("Link", { context: "hyperlink" })}
        hint={hint("K")}
        active={active?.link}
        onClick={onToggleLink}
      />
    </div>
  );
}

/** Checks for a destroyed editor, which the toolbar in the window bar may still have for a moment. */
const readActiveFormats = (editor: Editor) =>
  editor.isDestroyed
    ? null
    : {
        bold: editor.isActive("bold"),
        italic: editor.isActive("italic"),
        heading: editor.isActive("heading", { level: 2 }),
        alignment: readActiveAlignment(editor),
        bullets: editor.isActive("bulletList"),
        numbers: editor.isActive("orderedList"),
        link: editor.isActive("link"),
      };

interface ToolProps {
  icon: RdIconName;
  label: string;
  tooltip?: string;
  hint?: string;
  active: boolean | undefined;
  onClick: () => void;
}

const Tool = ({ icon, label, tooltip = label, hint, active = false, onClick }: ToolProps) => (
  <Tooltip content={hint ? `${tooltip} · ${hint}` : tooltip}>
    <Button
      variant="ghost"
      className={classNames("ui-btn--icon", active && "is-active")}
      aria-label={label}
      aria-pressed={active}
      tabIndex={-1}
      // Keeps the focus and the selection in the text.
      onMouseDown={(event) => event.preventDefault()}
      onClick={onClick}
    >
      <RdIcon name={icon} size="sm" />
    </Button>
  </Tooltip>
);

/**
 * Lets the Tab key reach the buttons right after the text, although they are drawn above it. An invisible element after
 * the text takes the focus and passes it on.
 */
function useOrderAfterText(editor: Editor) {
  const ref = useRef<HTMLDivElement>(null);
  const passage = useRef<HTMLElement>(null);

  useLayoutEffect(() => {
    if (editor.isDestroyed) {
      return;
    }
    const text = editor.view.dom;
    const element = document.createElement("span");
    element.className = "rich-toolbar__passage";
    element.tabIndex = 0;
    element.onfocus = ({ relatedTarget }) => {
      const from = relatedTarget instanceof Node ? relatedTarget : null;
      // From the toolbar, the browser continues with what comes before or after this element.
      if (ref.current && !ref.current.contains(from)) {
        toolbarButtons(ref.current)
          .at(text.contains(from) ? 0 : -1)
          ?.focus();
      }
    };
    text.after(element);
    passage.current = element;
    return () => element.remove();
  }, [editor]);

  function onKeyDown(event: KeyboardEvent<HTMLElement>) {
    moveToolbarFocus(event);
    if (event.key === "Tab") {
      const buttons = toolbarButtons(event.currentTarget);
      const next = buttons[buttons.findIndex((button) => button.matches(":focus")) + (event.shiftKey ? -1 : 1)];
      if (next) {
        event.preventDefault();
      }
      (next ?? passage.current)?.focus();
    }
  }

  return { ref, onKeyDown };
}
