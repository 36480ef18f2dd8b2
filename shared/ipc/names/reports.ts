import type { NamesOf } from "../requests";

export const reportsNames: NamesOf<"reports"> = {
  export: "main",
};
