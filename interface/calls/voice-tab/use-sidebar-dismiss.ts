import { type RefObject, useEffect, useEffectEvent } from "react";
import { useEscapeToClose } from "../../kit";

const STAGE = ".team-voice__main";

/** A press inside an element with this attribute closes no side panel. */
export const KEEP_VOICE_SIDEBAR_ATTR = "data-keep-voice-sidebar";

const isStagePress = (target: EventTarget | null, panel: HTMLElement | null) =>
  target instanceof Element &&
  !target.closest(`[${KEEP_VOICE_SIDEBAR_ATTR}]`) &&
  panel?.closest(".team-voice")?.contains(target.closest(STAGE)) === true;

/** A side panel closes on Escape, and on a press on the stage beside it. */
export function useVoiceSidebarDismiss(panelRef: RefObject<HTMLElement | null>, onClose: () => void): void {
  useEscapeToClose(onClose, true);
  const handlePress = useEffectEvent(({ target }: PointerEvent) => isStagePress(target, panelRef.current) && onClose());
  useEffect(() => {
    // Closing moves what is under the pointer, and a control that was pressed would lose its click.
    const press = (event: PointerEvent) => {
      document.addEventListener("pointerup", () => handlePress(event), { once: true, signal });
    };
    const listening = new AbortController();
    const { signal } = listening;
    document.addEventListener("pointerdown", press, { signal });
    return () => listening.abort();
  }, []);
}
