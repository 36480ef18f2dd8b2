import type { NamesOf } from "../requests";

export const appNames: NamesOf<"app"> = {
  getVersion: "main",
  getVersionLabel: "main",
  getAnimationSettings: "main",
  getLaunchAtLogin: "main",
  setLaunchAtLogin: "main",
  setBackgroundMaterial: "main",
  setLanguage: "main",
  writeClipboardText: "main",
  readClipboardText: "main",
};
