import type { NamesOf } from "../requests";

export const planningPrefsNames: NamesOf<"planningPrefs"> = { get: true, patch: true };
