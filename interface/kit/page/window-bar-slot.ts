import { createContext, use } from "react";

/** The element in the window bar that holds the page's header. Null for pages that aren't shown. */
export const WindowBarSlotContext = createContext<Element | null>(null);

export const useWindowBarSlot = (): Element | null => use(WindowBarSlotContext);
