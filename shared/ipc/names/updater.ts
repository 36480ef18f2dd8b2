import type { NamesOf } from "../requests";

export const updaterNames: NamesOf<"updater"> = {};
