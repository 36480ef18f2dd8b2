import type { NamesOf } from "../requests";

export const appNames: NamesOf<"app"> = {
  getVersion: true,
  getVersionLabel: true,
  getAnimationSettings: true,
  getLaunchAtLogin: true,
  setLaunchAtLogin: true,
  setBackgroundMaterial: true,
  setLanguage: true,
};
