import type { NamesOf } from "../requests";

export const updaterNames: NamesOf<"updater"> = {
  check: "main",
  download: "main",
  install: "main",
  getStatus: "main",
  getBootMode: "main",
  clearUpdateBoot: "main",
  getPreferences: "main",
  setAutoDownload: "main",
  getPolicyState: "main",
  setCallActive: "main",
  openInstaller: "main",
};
