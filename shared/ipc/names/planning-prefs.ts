import type { NamesOf } from "../requests";

export const planningPrefsNames: NamesOf<"planningPrefs"> = { get: "service", patch: "service" };
