import { createContext } from "react";

/**
 * The id of the title of the row around a control. Controls refer to it, because their own names are often the same in
 * every row. Dialogs and menus that a row opens don't belong to it.
 */
export const RowTitleContext = createContext<string | undefined>(undefined);
