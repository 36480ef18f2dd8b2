import type { NamesOf } from "../requests";

export const syncNames: NamesOf<"sync"> = { getStatus: "main", reconnect: "main" };
