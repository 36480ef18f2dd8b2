import { type BrowserWindow, Menu } from "electron";
import { t } from "../../base/main-locale";

/** The interface leaves right clicks in text fields to the system, but Electron has no menu of its own. */
export function offerTextMenu(window: BrowserWindow): void {
  window.webContents.on("context-menu", (_event, { isEditable, editFlags, menuSourceType, x, y }) => {
    if (!isEditable) {
      return;
    }
    const menu = Menu.buildFromTemplate([
      { role: "cut", label: t("Cut"), enabled: editFlags.canCut },
      { role: "copy", label: t("Copy"), enabled: editFlags.canCopy },
      { role: "paste", label: t("Paste"), enabled: editFlags.canPaste },
      { type: "separator" },
      { role: "selectAll", label: t("Select all", { context: "text" }), enabled: editFlags.canSelectAll },
    ]);
    // By default it opens at the pointer, which may be elsewhere if the menu was opened with a key.
    menu.popup({ window, ...(menuSourceType === "keyboard" && { x, y }) });
  });
}
