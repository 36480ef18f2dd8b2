import { Activity, createContext, type ReactNode, use, useState } from "react";
import { useWindowBarSlot, WindowBarSlotContext } from "./window-bar-slot";

const ShownContext = createContext(true);

/** False inside a hidden `Kept`. Only rendering sees that, since no effect runs there. */
export const useIsShown = (): boolean => use(ShownContext);

/**
 * A page or tab that mounts at its first showing and then keeps its state and scroll position.
 * While hidden it has no place in the window bar and its effects are ended; they run again when it returns.
 * It still renders then, with the address of the page on show.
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
