// Installs a keyring and a notification server on Linux, so that tests can use real ones.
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

/** Returns why a service can't be tested here, or null if it can. */
export function whyMissing(service) {
  const { programs } = SERVICES[service];
  const missing = process.platform === "linux" ? programs.filter((name) => findCommand(name).length === 0) : programs;
  return missing.length === 0 ? null : `no ${missing.join(" and no ")} on this machine`;
}

/** Installs the missing services. If that isn't possible, their tests are skipped, which this prints. */
export function prepareLinuxDesktop() {
  const wanted = Object.keys(SERVICES).filter(whyMissing);
  if (wanted.length === 0) {
    return;
  }
  try {
    installDebianPackages(...wanted.flatMap((service) => SERVICES[service].packages));
  } catch {
    // For example, there may be no network.
  }
  for (const service of wanted) {
    const reason = whyMissing(service);
    if (reason) {
      console.log(`Skipping the test on a real ${service}: ${reason}.`);
    }
  }
}
