import { EventEmitter } from "node:events";

/** Only passes on events. `electron-updater` does the updates and sends its events here. */
export const autoUpdater = new EventEmitter();
