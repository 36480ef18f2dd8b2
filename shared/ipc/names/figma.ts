import type { NamesOf } from "../requests";

export const figmaNames: NamesOf<"figma"> = {};
