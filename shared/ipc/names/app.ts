import type { NamesOf } from "../requests";

export const appNames: NamesOf<"app"> = { getVersion: true, getVersionLabel: true };
