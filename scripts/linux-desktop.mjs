// What a Linux desktop offers its programs, for trying the client on the real thing.
import { findCommand, installDebianPackages } from "./debian.mjs";

const SERVICES = {
  keyring: {
    programs: ["dbus-run-session", "gnome-keyring-daemon"],
    packages: ["dbus-daemon", "gnome-keyring"],
  },
  "notification server": {
    programs: ["dbus-run-session", "Xvfb", "dunst", "notify-send"],
    packages: ["dbus-daemon", "xvfb", "dunst", "libnotify-bin"],
  },
};

/** Why there is no such service to try, or null when there is one. */
export function whyMissing(service) {
  const { programs } = SERVICES[service];
  const missing = process.platform === "linux" ? programs.filter((name) => findCommand(name).length === 0) : programs;
  return missing.length === 0 ? null : `no ${missing.join(" and no ")} on this machine`;
}

/** Says so where one can't be had. The rest is proved all the same. */
export function prepareLinuxDesktop() {
  const wanted = Object.keys(SERVICES).filter(whyMissing);
  if (wanted.length === 0) {
    return;
  }
  try {
    installDebianPackages(...wanted.flatMap((service) => SERVICES[service].packages));
  } catch {
    // Without a network, for example.
  }
  for (const service of wanted) {
    const reason = whyMissing(service);
    if (reason) {
      console.log(`Skipping the test on a real ${service}: ${reason}.`);
    }
  }
}
