import type { NamesOf } from "../requests";

export const notificationsNames: NamesOf<"notifications"> = {};
