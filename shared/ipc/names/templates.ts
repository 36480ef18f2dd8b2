import type { NamesOf } from "../requests";

export const templatesNames: NamesOf<"templates"> = {};
