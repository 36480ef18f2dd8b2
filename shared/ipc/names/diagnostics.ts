import type { NamesOf } from "../requests";

export const diagnosticsNames: NamesOf<"diagnostics"> = {};
