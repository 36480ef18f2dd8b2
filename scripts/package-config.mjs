/**
 * What electron-builder makes of the client. The installers' names are the only ones that the service takes.
 * @param {string} appId
 * @param {string} feedAddress The update feed, without the platform that ends it.
 * @returns {import("electron-builder").Configuration}
 */
export function packageConfig(appId, feedAddress) {
  const feedOf = (platform) => ({ provider: "generic", url: feedAddress + platform });
  /** electron-builder fills in the version and the ending. */
  const named = (start) => `${start}-\${version}.\${ext}`;
  return {
    appId,
    productName: "Tarnivex",
    protocols: { name: "Tarnivex", schemes: ["tarnivex"] },
    files: ["dist/{main,bridge,passkey-bridge,interface}/**", "build/icon.{png,ico}", "!**/*.map"],
    // The system loads a binary only from a real file. They come built for every version of Electron.
    asarUnpack: "**/*.node",
    npmRebuild: false,
    win: { target: "nsis", artifactName: named("Tarnivex-Setup"), publish: feedOf("win") },
    mac: {
      // The archive is what an update downloads.
      target: ["dmg", "zip"],
      artifactName: named("Tarnivex"),
      publish: feedOf("mac"),
      category: "public.app-category.productivity",
      entitlementsInherit: "build/entitlements.mac.plist",
      extendInfo: {
        NSMicrophoneUsageDescription: "Tarnivex uses the microphone in calls with your team.",
        NSCameraUsageDescription: "Tarnivex uses the camera when you turn on video in a call.",
      },
    },
    linux: {
      target: "AppImage",
      artifactName: named("Tarnivex"),
      publish: feedOf("linux"),
      category: "Office",
      icon: "build/icon.png",
      // The client copies it for the desktop entry that it writes.
      extraResources: { from: "build/icon.png", to: "icon.png" },
    },
  };
}
