import type { NamesOf } from "../requests";

export const cloudConnectionsNames: NamesOf<"cloudConnections"> = {};
