import type { NamesOf } from "../requests";

export const slackNames: NamesOf<"slack"> = {};
