import type { NamesOf } from "../requests";

export const updaterNames: NamesOf<"updater"> = {
  check: true,
  download: true,
  install: true,
  getStatus: true,
  getBootMode: true,
  clearUpdateBoot: true,
  getPreferences: true,
  setAutoDownload: true,
  getPolicyState: true,
  setCallActive: true,
  openInstaller: true,
};
