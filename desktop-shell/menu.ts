import type { MenuItemConstructorOptions } from "electron";
import { reportToTest } from "./controls";

let defaultMenu = true;

/**
 * There is no menu bar. Editing shortcuts work without one, but setting a menu turns off the shortcuts of the default
 * menu.
 */
export const Menu = {
  /** Menus can't be drawn, but a test is told about them. */
  buildFromTemplate: (template: MenuItemConstructorOptions[]) => ({
    popup() {
      const entries = template.filter(({ enabled }) => enabled !== false);
      reportToTest({ type: "menu", labels: entries.flatMap(({ label }) => label ?? []) });
    },
  }),
  setApplicationMenu(_menu: unknown): void {
    defaultMenu = false;
  },
};

/** With the default menu, shortcuts reload the page and open the developer tools. */
export const hasDefaultMenu = (): boolean => defaultMenu;
