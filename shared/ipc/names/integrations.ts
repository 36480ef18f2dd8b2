import type { NamesOf } from "../requests";

export const integrationsNames: NamesOf<"integrations"> = {};
