import type { NamesOf } from "../requests";

export const zapierNames: NamesOf<"zapier"> = {};
