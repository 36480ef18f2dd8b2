import type { NamesOf } from "../requests";

export const supportNames: NamesOf<"support"> = {};
