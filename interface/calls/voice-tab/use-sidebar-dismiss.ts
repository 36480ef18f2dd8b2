import { type RefObject, useEffect, useEffectEvent } from "react";
import { useEscapeToClose } from "../../kit/layers";

const STAGE = ".team-voice__main";

/** Clicks in an element with this attribute don't close the side panel. */
export const KEEP_VOICE_SIDEBAR_ATTR = "data-keep-voice-sidebar";

const isStagePress = (target: EventTarget | null, panel: HTMLElement | null) =>
  target instanceof Element &&
  !target.closest(`[${KEEP_VOICE_SIDEBAR_ATTR}]`) &&
  panel?.closest(".team-voice")?.contains(target.closest(STAGE)) === true;

/** Closes a side panel on Escape, and on a click on the stage beside it. */
export function useVoiceSidebarDismiss(panelRef: RefObject<HTMLElement | null>, onClose: () => void): void {
  useEscapeToClose(onClose, true);
  const closeOnPress = useEffectEvent(
    ({ target }: PointerEvent) => isStagePress(target, panelRef.current) && onClose(),
  );
  useEffect(() => {
    // Closing the panel moves the page, so a button that was pressed on the stage would miss its click. Therefore wait
    // for the click.
    const press = (event: PointerEvent) => {
      document.addEventListener("pointerup", () => closeOnPress(event), { once: true, signal });
    };
    const listening = new AbortController();
    const { signal } = listening;
    document.addEventListener("pointerdown", press, { signal });
    return () => listening.abort();
  }, []);
}
