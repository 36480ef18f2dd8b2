import type { NamesOf } from "../requests";

export const teamFilesNames: NamesOf<"teamFiles"> = {};
