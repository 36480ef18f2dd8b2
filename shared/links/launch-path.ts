/** The pages that the user can choose to open at start. */
export const DESKTOP_START_ON_LAUNCH_OPTIONS = [
  { id: "last-opened", label: "Last opened page" },
  { id: "home", label: "Today" },
  { id: "tasks", label: "Tasks" },
  { id: "inbox", label: "Inbox" },
  { id: "insights", label: "Insights" },
  { id: "more", label: "Settings" },
] as const;

export type StartOnLaunchOption = (typeof DESKTOP_START_ON_LAUNCH_OPTIONS)[number]["id"];

const DESKTOP_LAUNCH_PATHS: Readonly<Record<Exclude<StartOnLaunchOption, "last-opened">, string>> = {
  home: "/home",
  tasks: "/home/tasks",
  inbox: "/home/inbox",
  insights: "/home/insights",
  more: "/home/settings",
};

export const isStartOnLaunchOption = (value: unknown): value is StartOnLaunchOption =>
  DESKTOP_START_ON_LAUNCH_OPTIONS.some(({ id }) => id === value);

const DESKTOP_LAST_OPENED_PATH = /^\/(home|company\/[^/?#]+)(\/[^?#]*)?(\?[^#]*)?$/;

export function isValidDesktopLastOpenedPath(path: unknown): path is string {
  if (typeof path !== "string" || !DESKTOP_LAST_OPENED_PATH.test(path)) {
    return false;
  }
  const [pathname = ""] = path.split("?", 1);
  return !pathname.split("/").includes("..");
}

export function resolveDesktopLaunchPath(option: StartOnLaunchOption, lastPath: string | null | undefined): string {
  if (option !== "last-opened") {
    return DESKTOP_LAUNCH_PATHS[option];
  }
  return isValidDesktopLastOpenedPath(lastPath) ? lastPath : DESKTOP_LAUNCH_PATHS.home;
}
