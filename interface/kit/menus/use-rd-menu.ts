import { type AriaAttributes, type KeyboardEvent, type RefObject, useEffect, useId, useRef, useState } from "react";
import { popoverMotionClass, useAnimatedPresence } from "../dialog/presence";
import { useLayer } from "../layers";
import { enabledMenuItems, moveMenuFocus } from "./menu-keys";

export interface RdMenu {
  open: boolean;
  /** Draw the menu while this holds: it outlasts `open` by the exit. */
  mounted: boolean;
  menuMotionClass: string;
  menuId: string;
  /** Holds the trigger, and the menu unless that is drawn at the end of the document. */
  rootRef: RefObject<HTMLDivElement | null>;
  triggerRef: RefObject<HTMLButtonElement | null>;
  menuRef: RefObject<HTMLDivElement | null>;
  close: (restoreFocus?: boolean) => void;
  toggle: () => void;
  show: () => void;
  triggerProps: Pick<AriaAttributes, "aria-haspopup" | "aria-expanded" | "aria-controls">;
  menuProps: {
    id: string;
    role: "menu";
    inert: boolean;
    onKeyDown: (event: KeyboardEvent<HTMLElement>) => void;
  };
}

/** The state of a menu that hangs from a button. */
export function useRdMenu(): RdMenu {
  const [open, setOpen] = useState(false);
  const menuId = useId();
  const rootRef = useRef<HTMLDivElement>(null);
  const triggerRef = useRef<HTMLButtonElement>(null);
  const menuRef = useRef<HTMLDivElement>(null);
  const { mounted, exiting } = useAnimatedPresence(open);

  const close = (restoreFocus = true) => {
    setOpen(false);
    if (restoreFocus) {
      triggerRef.current?.focus();
    }
  };

  useLayer(open, {
    elements: [rootRef, menuRef],
    onEscape: () => close(),
    onOutsidePress: () => close(false),
  });
  useFocusInMenu(open, menuRef);

  return {
    open,
    mounted,
    menuMotionClass: popoverMotionClass(exiting),
    menuId,
    rootRef,
    triggerRef,
    menuRef,
    close,
    toggle: () => setOpen(!open),
    show: () => setOpen(true),
    triggerProps: { "aria-haspopup": "menu", "aria-expanded": open, "aria-controls": open ? menuId : undefined },
    menuProps: {
      id: menuId,
      role: "menu",
      // The key that closes it goes on to the next control, past the items that are still there.
      inert: !open,
      onKeyDown(event) {
        if (event.defaultPrevented) {
          return;
        }
        if (event.key === "Tab") {
          // A menu at the end of the document has no next control of its own.
          close(!rootRef.current?.contains(event.currentTarget));
        } else if (moveMenuFocus(event.currentTarget, event.key)) {
          event.preventDefault();
        }
      },
    },
  };
}

/** Once per opening, when the menu is drawn: some wait until their place is known. */
export function useFocusInMenu(open: boolean, menuRef: RefObject<HTMLElement | null>): void {
  const focused = useRef(false);
  useEffect(() => {
    if (!open) {
      focused.current = false;
    } else if (!focused.current && menuRef.current) {
      focused.current = true;
      const field = menuRef.current.querySelector<HTMLElement>("[data-rd-menu-autofocus] input");
      if (!menuRef.current.contains(document.activeElement)) {
        (field ?? enabledMenuItems(menuRef.current)[0])?.focus();
      }
    }
  });
}
