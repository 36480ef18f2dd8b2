import { createContext, use } from "react";

/** The place in the window bar where the shown page puts its header. Only that page is given one. */
export const WindowBarSlotContext = createContext<Element | null>(null);

export const useWindowBarSlot = (): Element | null => use(WindowBarSlotContext);
