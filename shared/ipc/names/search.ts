import type { NamesOf } from "../requests";

export const searchNames: NamesOf<"search"> = { globalSearch: "service" };
