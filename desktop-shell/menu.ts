import type { MenuItemConstructorOptions } from "electron";

let defaultMenu = true;

/** A browser window has no menu of its own: editing keys work without one, and whoever sets one loses the default's. */
export const Menu = {
  buildFromTemplate: (template: MenuItemConstructorOptions[]) => template,
  setApplicationMenu(_menu: unknown): void {
    defaultMenu = false;
  },
};

/** The default menu's keys reload the page and open the developer tools. */
export const hasDefaultMenu = (): boolean => defaultMenu;
