import type { NamesOf } from "../requests";

export const routinesNames: NamesOf<"routines"> = {};
