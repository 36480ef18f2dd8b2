import { useCallback, useEffect, useRef, useState } from "react";
import { createPortal } from "react-dom";
import { linkOpenHint } from "../../app/links";
import { isMacPlatform } from "../../base/platform-keys";
import { classNames } from "../../kit/class-names";
import { computeTooltipPosition } from "../../kit/floating/placement";
import { findHoveredLink } from "./clicks";
import "../../kit/floating/tooltip.css";

const LINK_HOVER_DELAY_MS = 300;
/** These don't close the card, because it mentions a click with one of them. */
const MODIFIER_KEYS = ["Control", "Meta", "Shift", "Alt"];

type Card = ReturnType<typeof computeTooltipPosition> & { href: string };

/** Shows the address of a link when the pointer rests on it. */
export function useRichTextLinkHover() {
  const [card, setCard] = useState<Card | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const hideLinkHover = useCallback(() => {
    clearTimeout(timer.current);
    setCard(null);
  }, []);
  useEffect(() => hideLinkHover, [hideLinkHover]);

  const isShown = card !== null;
  useEffect(() => {
    if (!isShown) {
      return;
    }
    const listening = new AbortController();
    const options = { capture: true, signal: listening.signal };
    window.addEventListener("scroll", hideLinkHover, options);
    window.addEventListener("keydown", ({ key }) => MODIFIER_KEYS.includes(key) || hideLinkHover(), options);
    return () => listening.abort();
  }, [isShown, hideLinkHover]);

  return {
    hideLinkHover,
    handleMouseOver({ target }: MouseEvent) {
      const link = findHoveredLink(target);
      if (link) {
        const show = () =>
          link.isConnected &&
          setCard({ ...computeTooltipPosition(link.getBoundingClientRect()), href: link.getAttribute("href") ?? "" });
        clearTimeout(timer.current);
        timer.current = setTimeout(show, LINK_HOVER_DELAY_MS);
      }
    },
    handleMouseOut({ target, relatedTarget }: MouseEvent) {
      const link = findHoveredLink(target);
      if (link && link !== findHoveredLink(relatedTarget)) {
        hideLinkHover();
      }
    },
    linkHover:
      card &&
      createPortal(
        <div
          className={classNames("ui-tooltip theme-dark link-hover", card.placement === "above" && "ui-tooltip--above")}
          role="tooltip"
          style={{ top: card.top, left: card.left, "--anchor": `${card.left}px` }}
        >
          <p className="clip">{card.href}</p>
          <p className="muted">{linkOpenHint(isMacPlatform())}</p>
        </div>,
        document.body,
      ),
  };
}
