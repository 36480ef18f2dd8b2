import type { UpdateStatus } from "@shared/updates";

interface UpdatePaletteAction {
  id: string;
  title: string;
  keywords: readonly string[];
  action: "download" | "install";
}

/** What the command palette offers to do about an update. */
export function resolveUpdatePaletteAction(status: UpdateStatus): UpdatePaletteAction | null {
  switch (status.state) {
    case "available":
      return {
        id: "action:download-update",
        title: `Download Tarnivex ${status.version}`,
        keywords: ["update", "upgrade", "download"],
        action: "download",
      };
    case "downloaded":
      return {
        id: "action:restart-to-update",
        title: `Restart to update to ${status.version}`,
        keywords: ["update", "upgrade", "restart", "install"],
        action: "install",
      };
    default:
      return null;
  }
}
