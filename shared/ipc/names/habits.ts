import type { NamesOf } from "../requests";

export const habitsNames: NamesOf<"habits"> = {};
