import { Activity, createContext, type ReactNode, use, useState } from "react";
import { useWindowBarSlot, WindowBarSlotContext } from "./window-bar-slot";

const ShownContext = createContext(true);

/** False inside a hidden `Kept`. Can only be used while rendering, because effects don't run there. */
export const useIsShown = (): boolean => use(ShownContext);

/**
 * Keeps a page or tab mounted while another one is shown, with its state and scroll position. While hidden, its header
 * isn't in the window bar and its effects are stopped. It still renders, with the address of the page that is shown.
 */
export function Kept({ shown, children }: { shown: boolean; children: ReactNode }) {
  const slot = useWindowBarSlot();
  const isShown = useIsShown() && shown;
  const [wasShown, setWasShown] = useState(isShown);
  if (isShown && !wasShown) {
    setWasShown(true);
  }
  return (
    wasShown && (
      <ShownContext value={isShown}>
        <WindowBarSlotContext value={isShown ? slot : null}>
          <Activity mode={shown ? "visible" : "hidden"}>{children}</Activity>
        </WindowBarSlotContext>
      </ShownContext>
    )
  );
}
