import { use } from "react";
import { provided } from "../../base/provided";
import type { ClickStats, RecentEntry } from "./memory";

interface CommandPaletteValue {
  open: boolean;
  setOpen: (open: boolean) => void;
  toggle: () => void;
  recents: readonly RecentEntry[];
  pushRecent: (entry: RecentEntry) => void;
  clickStats: ClickStats;
  recordClick: (id: string) => void;
}

export const [CommandPaletteContext, useCommandPalette] = provided<CommandPaletteValue>(
  "useCommandPalette",
  "CommandPaletteProvider",
);
export const useOptionalCommandPalette = (): CommandPaletteValue | null => use(CommandPaletteContext);
