import type { NamesOf } from "../requests";

export const discordNames: NamesOf<"discord"> = {};
