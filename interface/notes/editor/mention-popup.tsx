import { clamp } from "@shared/common/clamp";
import type { Editor } from "@tiptap/core";
import { useId, useLayoutEffect, useRef } from "react";
import { useStateCell } from "../../base/state-cell";
import { computeAnchoredPopoverPosition } from "../../kit/floating/placement";
import type { AvatarLookup } from "../../kit/mentions/people";
import { MentionSuggestionList } from "../../kit/mentions/suggestion-list";
import { optionId } from "../../kit/menus/use-combobox";
import type { MentionSuggestionCell } from "./mention-node";

const WIDTH = { minWidth: 280, maxWidth: 360 };

interface MentionPopupProps {
  editor: Editor;
  list: MentionSuggestionCell;
  memberAvatars: AvatarLookup | undefined;
}

export function MentionPopup({ editor, list, memberAvatars }: MentionPopupProps) {
  const { open } = useStateCell(list);
  const listId = useId();
  const menuRef = useRef<HTMLDivElement>(null);

  useLayoutEffect(() => {
    const menu = menuRef.current;
    if (!open || !menu || editor.isDestroyed) {
      return;
    }
    const place = () => {
      const anchor = open.anchor();
      if (anchor) {
        const width = clamp(menu.offsetWidth, WIDTH.minWidth, WIDTH.maxWidth);
        const { top, left } = computeAnchoredPopoverPosition(anchor, width, menu.offsetHeight);
        Object.assign(menu.style, { top: `${top}px`, left: `${left}px` });
      }
    };
    place();
    window.addEventListener("scroll", place, true);
    const field = editor.view.dom;
    if (open.results.length > 0) {
      field.setAttribute("aria-activedescendant", optionId(listId, open.activeIndex));
    }
    return () => {
      window.removeEventListener("scroll", place, true);
      field.removeAttribute("aria-activedescendant");
    };
  }, [open, editor, listId]);

  return (
    open && (
      <MentionSuggestionList
        place={{ ref: menuRef, style: WIDTH }}
        list={{
          listId,
          activeIndex: open.activeIndex,
          onSelect: (index) => open.choose(open.results[index]),
          onHover: (activeIndex) => list.set({ open: { ...open, activeIndex } }),
        }}
        results={open.results}
        isSearching={open.isSearching}
        memberAvatars={memberAvatars}
      />
    )
  );
}
