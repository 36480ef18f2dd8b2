import type { DiscordDestination } from "@shared/integrations/chat-destinations";
import type { PickOption } from "../../kit/menus/pick-menu";

/** The kinds of items that a rule refers to by id. */
type NamedKind = "user" | "team" | "project" | "channel" | "discord";

export type AutomationNames = Readonly<Record<NamedKind, (id: string) => string>>;

/** Shown while it isn't known whether the item still exists. */
export const NAME_PENDING = "…";

export interface Mentionable {
  userId: string;
  username: string;
  name: string;
}

export interface AutomationBuilderOptions {
  people: readonly PickOption[];
  departments: readonly PickOption[];
  projects: readonly PickOption[];
  channels: readonly PickOption[];
  /** Null until they are loaded. */
  discord: readonly DiscordDestination[] | null;
  discordSettingsHref: string;
  mentionables: readonly Mentionable[];
  names: AutomationNames;
}

export const isUsableDestination = ({ enabled, health }: DiscordDestination): boolean =>
  enabled && health !== "invalid";
