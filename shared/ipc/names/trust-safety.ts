import type { NamesOf } from "../requests";

export const trustSafetyNames: NamesOf<"trustSafety"> = {};
