import { EventEmitter } from "node:events";

/** Updates nothing by itself: `electron-updater` does, and tells of it here. */
export const autoUpdater = new EventEmitter();
