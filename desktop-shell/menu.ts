import type { MenuItemConstructorOptions } from "electron";

let defaultMenu = true;

/**
 * There is no menu bar. Editing shortcuts work without one, but setting a menu turns off the shortcuts of the default
 * menu.
 */
export const Menu = {
  buildFromTemplate: (template: MenuItemConstructorOptions[]) => template,
  setApplicationMenu(_menu: unknown): void {
    defaultMenu = false;
  },
};

/** With the default menu, shortcuts reload the page and open the developer tools. */
export const hasDefaultMenu = (): boolean => defaultMenu;
