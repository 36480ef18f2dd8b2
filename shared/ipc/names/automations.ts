import type { NamesOf } from "../requests";

export const automationsNames: NamesOf<"automations"> = {};
