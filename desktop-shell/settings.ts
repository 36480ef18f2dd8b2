const { env } = process;

/** What the environment decides about a run of the shell. */
export const settings = {
  browser: env.TARNIVEX_BROWSER,
  headless: env.TARNIVEX_SHELL_HEADLESS === "1",
  debugPort: env.TARNIVEX_SHELL_DEBUG_PORT === "1",
  /** A beeping microphone and a moving picture, in place of the machine's devices. */
  fakeDevices: env.TARNIVEX_SHELL_FAKE_DEVICES === "1",
  packaged: env.TARNIVEX_SHELL_PACKAGED === "1",
  platform: env.TARNIVEX_SHELL_PLATFORM,
  /** Code that runs in every page before all else, for what a test must arrange earlier than it can attach. */
  pageScript: env.TARNIVEX_SHELL_PAGE_SCRIPT ?? "",
};

/** The scripts that run, filled in by the launcher: a unit test has none. */
export const scripts = { launcher: "", main: "" };

/** Whether the client talks to a service on this machine, which no network trouble can reach. */
export function usesLocalService(): boolean {
  const address = env.TARNIVEX_API_BASE_URL ?? "";
  const host = URL.canParse(address) ? new URL(address).hostname : "";
  return host === "localhost" || host.endsWith(".localhost") || host === "[::1]" || /^127(\.\d+){3}$/.test(host);
}
