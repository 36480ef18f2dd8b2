import type { NamesOf } from "../requests";

export const projectsNames: NamesOf<"projects"> = {};
